/*
 * Applies the server's lists of dynamic blocks and safe places to SceneMng. Each handler walks a
 * counted list in its packet and makes one SceneMng call per entry, so an empty list changes
 * nothing. Coordinates arrive scaled up, and the scale differs: 1000 per unit for blocks, 100 for
 * safe places.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_ADD_DYNAMICBLOCKHandler
{
    partial void Handle(GC_Add_DynamicBlock packet, ref PACKET_EXE result)
    {
        for (var i = 0; i < packet.aBlocksCount; i++)
        {
            var block = packet.GetABlocks(i);
            // A start position of 12500 becomes 12.5. A block without an effect ID passes -1
            // instead.
            SceneMng.Instance.AddDynamicBlock(new Vector2(block.NStartPosX / 1000f, block.NStartPosZ / 1000f),
                new Vector2(block.NEndPosX / 1000f, block.NEndPosZ / 1000f), block.BIndex, block.HasNEffectID ? block.NEffectID : -1);
        }
    }
}

public sealed partial class GC_DELETE_DYNAMICBLOCKHandler
{
    partial void Handle(GC_Delete_DynamicBlock packet, ref PACKET_EXE result)
    {
        for (var i = 0; i < packet.aDeleteIndexesCount; i++) SceneMng.Instance.DeleteDynamicBlock(packet.GetADeleteIndexes(i));
    }
}

public sealed partial class GC_ADD_SAFEPLACEHandler
{
    partial void Handle(GC_Add_SafePlace packet, ref PACKET_EXE result)
    {
        for (var i = 0; i < packet.aSafePlacesCount; i++)
        {
            // Here 1250 becomes 12.5, and the angle and both parameters use the same scale. Absent
            // parameters become 0 and an absent effect -1.
            var place = packet.GetASafePlaces(i);
            // The server numbers slots from 1 when it adds an area, but from 0 when it deletes one.
            SceneMng.Instance.AddSafePlace(new Vector2(place.NCenterPosX / 100f, place.NCenterPosZ / 100f),
                (SceneSafePlace.SafePlaceType)place.NSafePlaceType, place.NAngle / 100f, place.HasNParam1 ? place.NParam1 / 100f : 0f,
                place.HasNParam2 ? place.NParam2 / 100f : 0f, (int)place.BIndex - 1, place.HasNEffectID ? (int)place.NEffectID : -1);
        }
    }
}

public sealed partial class GC_DELETE_SAFEPLACEHandler
{
    partial void Handle(GC_Delete_SafePlace packet, ref PACKET_EXE result)
    {
        // These indexes go through unchanged: an area added with BIndex 3 is held in slot 2 and is
        // deleted with index 2.
        for (var i = 0; i < packet.aDeleteIndexesCount; i++) SceneMng.Instance.DeleteSafePlace(packet.GetADeleteIndexes(i));
    }
}
