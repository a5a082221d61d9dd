// Stand-in: there are no objects in the scene.
public class ObjManager : Singleton<ObjManager>
{
    /// <summary>
    /// Starts as null in spite of its non-nullable type, so reading it before something assigns it
    /// gives null.
    /// </summary>
    public ClientCha PlayerCha = null!;
    public Dictionary<int, Engine.Component> allClientChaIdInScene = [];
    public ObjWLP? GetObj(int id) => null;
    public ClientCha? FindChaInSceneByCharID(long charId) => null;
    public void TickToInitEquipVisual() { }
    public void UpdateLogic() { }
    public void RemoveAllObj() { }
    /// <summary>
    /// Reports success for any id, known or not, and takes nothing out of allClientChaIdInScene.
    /// </summary>
    public bool RemoveObj(int id, float delayTime) => true;
    public Engine.SceneObject? ChaRoot;
    public void OnEnterScene() { }
    public void OnLeaveSceneAndGoGameScene() { }
    public void OnLeaveSceneAndGoLoginScene() { }
}
