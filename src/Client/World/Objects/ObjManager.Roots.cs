/*
 * Parents scene objects under root nodes by way of Put, which does nothing when the object or the
 * root is null. The Add methods look their root up on each call, so an object added while there is
 * no game manager keeps its present parent.
 */
using Engine;
using Games.Scene;

// Adds objects to their parents in the scene.
public partial class ObjManager
{
    const float WindowModelDistance = 100f;

    static ActiveScene? Scene => GameManager.gameManager != null ? GameManager.gameManager.ActiveScene : null;

    public void AddPlayerToRootNode(SceneObject? obj) => Put(obj, Scene?.ClientChaRoot);
    public void AddItemToRootNode(SceneObject? obj) => Put(obj, Scene?.ClientItemRoot);
    public void AddActorToRootNode(SceneObject? obj) => Put(obj, GameManager.gameManager != null ? GameManager.gameManager.CutSceneNpcRoot : null);
    public void AddSceneNpcToRootNode(SceneObject? obj) => Put(obj, GameManager.gameManager != null ? GameManager.gameManager.SceneNpcRoot : null);

    /// <summary>Adds a model with its own camera. The models are placed far apart so that no camera sees another one.</summary>
    public void AddFakeObjToRootNode(SceneObject? obj)
    {
        if (!obj.Lives(out var model) || Scene?.ClientFakeModelRoot is not SceneObject root || root == null) return;
        Put(model, root);
        // The ID sets the place along x: ID 3 gives (300, 100, 100). A model without a living
        // FakeModelObj is placed as if its ID were 0, so the ID must be set before this call.
        var place = model.Get<FakeModelObj>().Lives(out var fake) ? fake.GetFakeObjID() : 0;
        model.Transform.LocalPosition = new Vector3(place * WindowModelDistance, WindowModelDistance, WindowModelDistance);
    }

    public void ChangeClientChaParent(ClientCha cha)
    {
        if (cha != null) Put(cha.Object, GameManager.gameManager.Object);
    }

    static void Put(SceneObject? obj, SceneObject? root)
    {
        if (obj != null && root != null) obj.Transform.Parent = root.Transform;
    }
}
