using Engine;

namespace Tour;

/// <summary>Base class for stations that create their own characters, on the path south of the well.</summary>
public abstract class CharacterStation() : Station(Village, x: 108, z: 43, level: 10)
{
    int created = 900;

    /// <summary>Creates a character who faces the player.</summary>
    protected ClientCha Create(int role, float aside, float ahead)
    {
        var at = Self!.Transform.Position + new Vector3(aside, 0f, ahead);
        var id = created++;
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = id, m_RoleAttrID = role, m_fX = at.x, m_fZ = at.z, m_fDir = MathF.PI, m_Param1 = 10 });
        var cha = ObjManager.Instance.GetObj(id)!;
        Desk.Until("the character is shown", () => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed);
        return cha;
    }

    protected static void Give(ClientCha cha, int buff) => cha.buffManager!.AddBuff(BuffFactory.CreateBuff(buff, cha, 60f));
}
