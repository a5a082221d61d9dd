using GCGame.Table;
using Google.Protobuf;
using Server.Items;
using Server.World;

namespace Server.Net;

public static partial class Messages
{
    const float Fine = 10_000;
    const int ActiveTrait = 2;

    internal static ReadOnlySpan<byte> Create(Crop crop)
    {
        var message = GC_Create_CollectObj.Take();
        message.SetNID((int)crop.Id);
        message.SetNAttrID(crop.Kind.Id);
        message.SetFPosX((int)(crop.X * Fine));
        message.SetFPosY((int)(crop.Z * Fine));
        message.SetFDir((int)(float.DegreesToRadians(crop.Yaw) * Fine));
        return Record(message);
    }

    /// <summary>An item that drops on the ground. Only the recipient sees it.</summary>
    public static ReadOnlySpan<byte> Drop(uint id, Loot thing, float x, float z)
    {
        var message = GC_Create_Item.Take();
        message.SetNID((int)id);
        message.SetNModelID(thing.Kind);
        message.SetFPosX((int)(x * Fine));
        message.SetFPosY((int)(z * Fine));
        message.SetNNum(thing.Count);
        message.SetNItemColor(0);
        return Record(message);
    }

    /// <param name="change">The changes to send. New items are sent with all their data.</param>
    /// <param name="content">The tables used to calculate the item's bonuses.</param>
    public static ReadOnlySpan<byte> Change(Item item, Tab_ItemBase kind, ItemChange change, GameContent content)
    {
        var message = GC_Item_Changed.Take();
        message.SetWID(item.Id);
        message.SetNChangeDesc((uint)change);
        var isNew = change.HasFlag(ItemChange.New);
        if (isNew || change.HasFlag(ItemChange.Place))
            message.SetWNewPos(item.Place);
        if (isNew || change.HasFlag(ItemChange.Count))
            message.SetBNewNum((uint)item.Count);
        if (isNew || change.HasFlag(ItemChange.Binding))
            message.SetBNewBindType(item.Binding);
        if (isNew)
        {
            message.SetUNewModelID((uint)item.Kind);
            message.SetWNewType((uint)kind.Type);
            message.SetWNewNeedLevel((uint)Math.Max(kind.Level, 0));
        }
        // Clients play a sound for each of these fields, so omit those that have not changed.
        if (change.HasFlag(ItemChange.Essence) || isNew && item.Essence > 0)
            message.SetUNewRefineExp((uint)item.Essence);
        if (change.HasFlag(ItemChange.Fineness) || isNew && item.Fineness > 0)
            message.SetWNewRefineLevel((uint)item.Fineness);
        if (change.HasFlag(ItemChange.Strength) || isNew && item.Strength > 0)
            message.SetWNewReinforceLevel((uint)item.Strength);
        if (isNew || change.HasFlag(ItemChange.Strength) || change.HasFlag(ItemChange.Fineness))
            AddTraits(message, item, kind, content);
        return Record(message);
    }

    static void AddTraits(GC_Item_Changed message, Item item, Tab_ItemBase kind, GameContent content)
    {
        const uint strengthened = 2, refined = 4;
        var traits = Trait.Of(item, kind, content).ToList();
        message.SetUNewStatus((item.Strength > 0 ? strengthened : 0) | (item.Fineness > 0 ? refined : 0));
        message.SetBNewTraitNum((uint)traits.Count);
        foreach (var trait in traits)
        {
            var line = new SItemTraitPB();
            line.SetWAtbType((uint)trait.Atb);
            line.SetWData((uint)trait.Value);
            line.SetWExtData((uint)trait.Growth);
            line.SetBType((uint)trait.Kind);
            line.SetBTraitDesc(ActiveTrait);
            message.AddANewTrait(line);
        }
        message.SetUCombatStrength((uint)traits.Sum(trait => (long)(trait.Sum * content.Worth.GetValueOrDefault(trait.Atb))));
    }

    /// <param name="id">The ID of the item in the request.</param>
    /// <param name="request">The requested operation.</param>
    /// <param name="isForScripts">Whether to send the answer to the client's scripts, which have windows that wait for it, or to the game itself.</param>
    public static ReadOnlySpan<byte> Answer(uint id, uint request, Outcome outcome, bool isForScripts)
    {
        var message = GC_Item_Operate_Rst.Take();
        message.SetWID(id);
        message.SetNOptType(request);
        message.SetNData1(outcome == Outcome.Done ? 0u : 1u);
        if (outcome != Outcome.Done)
            message.SetNData2((uint)outcome);
        return Record(message, isForScripts ? ScriptRoute : SystemRoute);
    }

    /// <summary>The result of combining items. 1 means success.</summary>
    public static ReadOnlySpan<byte> Combined(int result)
    {
        var message = GC_ItemCombine.Take();
        message.SetCombineResult(result);
        return Record(message, ScriptRoute);
    }

    /// <summary>Item groups on cooldown, with the remaining time.</summary>
    public static ReadOnlySpan<byte> Rests(params IEnumerable<(int Group, double Seconds)> rests)
    {
        var message = GC_UpdateItemCD.Take();
        foreach (var (group, seconds) in rests)
        {
            var rest = new ItemCDData();
            rest.SetCd_type((uint)group);
            rest.SetCd_time((uint)Math.Ceiling(seconds));
            message.AddList(rest);
        }
        return Record(message);
    }

    /// <summary>Warns the player that the last item of an essential kind has been used.</summary>
    public static ReadOnlySpan<byte> Lack(int kind)
    {
        var message = GC_NotifyLackItem.Take();
        message.SetNItemModelID(kind);
        return Record(message);
    }

    /// <summary>The partner who accompanies the figure, or none.</summary>
    public static ReadOnlySpan<byte> Partner(Figure figure)
    {
        const uint summon = 3, firstStage = 1;
        var message = GC_Partner.Take();
        message.SetReqType(summon);
        message.SetNPartnerID((uint)(figure.Partner?.Id ?? 0));
        message.SetNData1(figure.Id);
        message.SetNData2(figure.Partner != null ? 1u : 0u);
        if (figure.Partner is { } partner)
        {
            var data = new PartnerData();
            data.SetNPartnerID((uint)partner.Id);
            data.SetNStage(firstStage);
            data.SetNLvTimes(0);
            data.SetNLevel((uint)figure.Level);
            data.SetCName(ByteString.CopyFrom(LegacyPackets.Gbk.GetBytes(partner.Name)));
            message.AddPatners(data);
        }
        return Record(message);
    }
}
