using System.Buffers.Binary;
using Connection;
using Google.Protobuf;
using Rules;
using Server.World;

namespace Server.Net;

/// <summary>The kinds of movement that client and server report to each other.</summary>
public enum MoveType : uint
{
    Teleport = 7,
    Step = 16,
    NpcRun = 18,
    Stop = 19,
    PullBack = 20,
    RunTo = 21,
    Leap = 22,
    Confirm = 23,
    StopRun = 24
}

/// <summary>Builds messages for clients as complete records. Each record is only valid until the next one is built.</summary>
public static partial class Messages
{
    const byte SystemRoute = 0xFB, ScriptRoute = 0xFC;
    const int HeadSize = 5;
    const uint FrameScale = 10_000;

    [ThreadStatic] static byte[]? buffer;

    /// <summary>Encodes the message and returns it to its pool.</summary>
    /// <param name="route">The recipient in the client, which is either the game itself or its scripts.</param>
    public static ReadOnlySpan<byte> Record(PacketDistributed message, byte route = SystemRoute)
    {
        var size = message.SerializedSize();
        if (buffer == null || buffer.Length < HeadSize + size)
            buffer = new byte[Math.Max(4096, 2 * (HeadSize + size))];
        buffer[0] = (byte)RecordKind.Data;
        buffer[1] = route;
        buffer[2] = 0;
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(3), (ushort)message.GetPacketID());
        message.WriteTo(buffer.AsSpan(HeadSize, size));
        message.ResetAndRecycle();
        return buffer.AsSpan(0, HeadSize + size);
    }

    public static ReadOnlySpan<byte> Create(Figure figure, int roleModel)
    {
        var message = GC_Create_Obj.Take();
        message.SetNID(figure.Id);
        message.SetNRoleAttrID((uint)figure.Role);
        message.SetNGroup((uint)figure.Group);
        message.SetFDirRad((uint)(figure.Yaw * Math.PI / 180 * 100));
        message.SetNInitSpr(0);
        message.SetFPosX(ToWire(figure.X));
        message.SetFPosY(ToWire(figure.Z));
        message.SetCharID((ulong)figure.CharacterId);
        message.SetITongID(0);
        message.SetNLevel((uint)figure.Level);
        message.SetNServerGroupID(0);
        foreach (var visual in figure.Equipment)
            message.AddNEquipModelID((uint)visual);
        AddAttributes(message, figure);
        message.SetBytesStrName(ByteString.CopyFrom(LegacyPackets.Gbk.GetBytes(figure.Name)));
        message.SetNCurrState((uint)(figure.Fighter is { IsDead: true } ? RoleState.Dead : RoleState.Idle));
        message.SetNCurrStateTime(0);
        message.SetNIsDef(0);
        message.SetNIsDie(figure.Fighter is { IsDead: true } ? 1u : 0u);
        message.SetNProfession((uint)Professions.OfRole(figure.Role));
        if (roleModel > 0)
            message.SetNRoleModelID((uint)roleModel);
        message.SetNSex(Professions.IsMale(Professions.OfRole(figure.Role)) ? 1u : 0u);
        message.SetNFashionHairColor(figure.Colours.Hair);
        message.SetNFashionEquipColor(figure.Colours.Clothes);
        return Record(message);
    }

    /// <param name="how">How the figure disappears. By default, it vanishes without an effect.</param>
    public static ReadOnlySpan<byte> Destroy(Figure figure, uint how = 1) => Destroy(figure.Id, how);

    public static ReadOnlySpan<byte> Destroy(uint id, uint how = 1)
    {
        var message = GC_Destroy_Obj.Take();
        message.SetWID(id);
        message.SetNType(how);
        return Record(message);
    }

    /// <summary>Moves a figure, stops it or puts it somewhere else, depending on the type.</summary>
    public static ReadOnlySpan<byte> Move(Figure figure, MoveType type, (float X, float Z) place)
    {
        var message = GC_Server_Obj_Move.Take();
        message.SetWID(figure.Id);
        message.SetMoveType((uint)type);
        message.SetPosx(ToWire(place.X));
        message.SetPosz(ToWire(place.Z));
        message.SetFDirRad((uint)(figure.Yaw * 100));
        return Record(message);
    }

    /// <summary>
    /// Relays a player's movement report to the other players. The reports count whole frames, but receivers expect ten-thousandths of a frame and
    /// treat less than one frame as standing still.
    /// </summary>
    public static ReadOnlySpan<byte> Relay(Figure figure, CG_Client_Obj_Move report)
    {
        var message = GC_Server_Obj_Move.Take();
        message.SetWID(figure.Id);
        message.SetMoveType(report.MoveType);
        message.SetPosx(report.Posx);
        message.SetPosz(report.Posz);
        if (report.HasDx)
            message.SetDx(report.Dx);
        if (report.HasDy)
            message.SetDy(report.Dy);
        if (report.HasFrame)
            message.SetFrame(report.Frame * FrameScale);
        message.SetFDirRad(report.FDirRad);
        return Record(message);
    }

    /// <summary>Starts a leap from a point in the client's table, which defines the height and duration.</summary>
    public static ReadOnlySpan<byte> Leap(Figure figure, uint point)
    {
        var message = GC_Server_Obj_Move.Take();
        message.SetWID(figure.Id);
        message.SetMoveType((uint)MoveType.Leap);
        message.SetPosx(ToWire(figure.X));
        message.SetPosz(ToWire(figure.Z));
        message.SetFDirRad(point);
        return Record(message);
    }

    /// <summary>
    /// Shows a leap in progress to players who come into view of it. Contains the take-off point, the current position and the remaining time.
    /// </summary>
    public static ReadOnlySpan<byte> LeapGoesOn(Figure figure, Leap leap)
    {
        var message = GC_Server_Obj_Move.Take();
        message.SetWID(figure.Id);
        message.SetMoveType((uint)MoveType.Leap);
        message.SetPosx(ToWire(leap.Place.X));
        message.SetPosz(ToWire(leap.Place.Z));
        message.SetDx((int)ToWire(leap.Place.Y));
        message.SetDy(leap.Direction);
        message.SetFrame((uint)(leap.Left * FrameScale));
        message.SetFDirRad((uint)leap.From.Id);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Mount(Figure figure)
    {
        var message = GC_Mount.Take();
        message.SetWID(figure.Id);
        message.SetMountID(figure.Mount);
        return Record(message);
    }

    /// <summary>The growth of the player's own mount.</summary>
    public static ReadOnlySpan<byte> MountGrowth(MountGrowth growth)
    {
        var message = GC_Mount_Data.Take();
        message.SetModelID(0);
        message.SetCurMount(0);
        message.SetCurDevelopMount(growth.Stage);
        message.SetCurStarLevel(growth.Stars);
        message.SetCurMountExp(growth.Experience);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Turn(Figure figure, int radians)
    {
        var message = GC_Change_Rotation.Take();
        message.SetWID(figure.Id);
        message.SetFDirRad(radians);
        return Record(message);
    }

    /// <summary>Allows the player to start a conversation with the figure.</summary>
    public static ReadOnlySpan<byte> Talk(Figure figure)
    {
        var message = GC_InteractNPC.Take();
        message.SetWID((int)figure.Id);
        message.SetMsg_Type((int)GC_InteractNPC.Interact_Msg_Type.Talk);
        return Record(message);
    }

    public static ReadOnlySpan<byte> FightMode(Figure figure, int mode)
    {
        var message = GC_ObjPKMode.Take();
        message.SetWID((int)figure.Id);
        message.SetPkMode(mode);
        return Record(message);
    }

    /// <summary>The figure's visible equipment, slot by slot.</summary>
    public static ReadOnlySpan<byte> Look(Figure figure)
    {
        var message = GC_Change_Equip.Take();
        message.SetNID((int)figure.Id);
        foreach (var visual in figure.Equipment)
            message.AddNVisualID(visual);
        message.SetNHairColor(figure.Colours.Hair);
        message.SetNEquipColor(figure.Colours.Clothes);
        return Record(message);
    }

    /// <summary>The player's level and role in the client's data about its own character, which is separate from the figure in the scene.</summary>
    public static ReadOnlySpan<byte> OwnNumbers(Figure figure)
    {
        const uint level = 1, role = 9;
        var message = GC_CharAtbChange_Big.Take();
        message.SetIIsSourceChar(1);
        message.SetNID((uint)figure.Id);
        message.AddNAtbArray(level);
        message.AddNAtbArray((uint)figure.Level);
        message.AddNAtbArray(role);
        message.AddNAtbArray((uint)figure.Role);
        return Record(message);
    }

    /// <summary>The channels of a scene. This server runs one for each scene.</summary>
    public static ReadOnlySpan<byte> Lines(int copy)
    {
        const int lineList = 0;
        var message = GC_SceneNotify.Take();
        message.SetNotifyType(lineList);
        message.AddLineIndex(1);
        message.AddLineUniqID(copy);
        return Record(message);
    }

    public static uint ToWire(float metres) => (uint)(int)(metres * 100);

    static void AddAttributes(GC_Create_Obj message, Figure figure)
    {
        if (figure.Fighter is { } fighter)
        {
            foreach (var atb in (ReadOnlySpan<int>)[Atb.Health, Atb.MaxHealth, Atb.Mana, Atb.MaxMana, Atb.Poise, Atb.MaxPoise, Atb.Rage, Atb.MaxRage, Atb.Speed, Atb.Level])
                message.AddNCharAtb((uint)fighter.Atbs[atb]);
            message.AddNCharAtb(0);
            message.AddNCharAtb(0);
            return;
        }
        uint health = 900 + 100 * (uint)figure.Level, power = 200 + 20 * (uint)figure.Level;
        ReadOnlySpan<uint> attributes =
        [
            health, health, power, power, 100, 100, 0, 100, (uint)(figure.Speed * 100), (uint)figure.Level, 0, 0
        ];
        foreach (var attribute in attributes)
            message.AddNCharAtb(attribute);
    }
}
