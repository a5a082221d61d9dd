/*
 * Controls whether the plate is visible, how high it is and what it follows. It follows either
 * headAttachObj, whose local position holds the height, or the character's model, with the height
 * set on the plate itself. bAttachInModel records which one applies and blocks heights from the
 * tables while the model is followed.
 */
using Engine;
using GCGame.Table;
using static HeadInfoHolderData;

// The position and visibility of the plate.
public partial class UIHeadInfoHolder
{
    const float ShareOfPlateWhenMounted = 0.5f;

    public void SetNameBoardVisible(bool isVisible)
    {
        // Without a plate, the value is kept in a field instead of a command.
        // CreateUIHeadInfoCallBack applies it after the stored calls.
        if (headInfoLogic != null && headInfoLogic.Object.Active != isVisible) headInfoLogic.Object.Active = isVisible;
        else bNameBoardVisible = isVisible;
    }

    public void ChangeHeadInfoShowState(bool showOrHide)
    {
        if (headInfoLogic != null) headInfoLogic.Object.Active = showOrHide;
        else Record(CommandType.ChangeHeadInfoShowState).bChangeHeadInfoShowState_State = showOrHide;
    }

    public void SetNameBoardAndBloodState(bool bShowNameInfo, bool bShowBlood)
    {
        if (headInfoLogic != null)
        {
            headInfoLogic.SetNameBoardAndBloodState(bShowNameInfo, bShowBlood);
            return;
        }
        var record = Record(CommandType.SetNameBoardAndBloodState);
        (record.bShowNameInfo, record.bShowBlood) = (bShowNameInfo, bShowBlood);
    }

    public void UpdateHeadInfoPosition()
    {
        if (headInfoLogic != null && HeadInfoManager.Instance.Lives(out var manager)) manager.UpdateHeadInfoPosition(headInfoLogic);
    }

    /// <summary>Sets the height of the plate above the character's feet. If it is 0 or less, the height from the tables is used.</summary>
    public void UpdateHeadAttachDeltHeight(float height)
    {
        // A positive height is used as given. Otherwise HeightFromTables overwrites it, or returns
        // false and the position stays.
        if (headAttachObj == null || height <= 0f && !HeightFromTables(out height)) return;
        var place = headAttachObj.LocalPosition;
        headAttachObj.LocalPosition = new Vector3(place.x, height, place.z);
    }

    bool HeightFromTables(out float height)
    {
        height = 0f;
        // The table heights are measured from the character's root, so they fit only if the attach
        // point is its direct child.
        if (bAttachInModel || !Cha.Lives(out var cha) || headAttachObj!.Parent != cha.cachedTransform) return false;
        if (TableManager.GetRoleModelByID(cha.objModelID, 0) is not { } model) return false;
        height = model.HeadInfoHeight;
        if (cha.mountManager is not { mountID: > 0 and var mountId }) return true;
        if (TableManager.GetMountModelByID(mountId, 0) is not { } mount)
        {
            // height already holds the value without a mount, but returning false makes the caller
            // ignore it.
            DebugLogger.LogError("GetMountModelByID null ID:" + mountId);
            return false;
        }
        // With a model height of 2, a GetHeight() of 0.3 and a mount height of 0.8, the result is
        // 1 + 0.3 + 0.8 = 2.1.
        height = model.HeadInfoHeight * ShareOfPlateWhenMounted + cha.GetHeight() + mount.HeadInfoHeight;
        return true;
    }

    public void ChangeAttachPointToModel(float height)
    {
        if (headInfoObtainObj == null || headInfoLogic == null)
        {
            Record(CommandType.ChangeAttachPointToModel).attachToModelHeight = height;
            return;
        }
        if (!Cha.Lives(out var cha) || headAttachObj == null || cha.modelObj == null) return;
        headInfoLogic.SetHeadAttachTarget(cha.modelObj.Transform);
        // The height of headAttachObj no longer counts, so the plate needs its own offset.
        headInfoLogic.SetDeltHeight(height);
        bAttachInModel = true;
    }

    public void ChangeAttachPointToChaRoot()
    {
        if (headInfoObtainObj == null || headInfoLogic == null)
        {
            Record(CommandType.ChangeAttachPointToChaRoot);
            return;
        }
        if (Cha == null || headAttachObj == null) return;
        headInfoLogic.SetHeadAttachTarget(headAttachObj);
        // The offset goes back to 0 because the local position of headAttachObj already contains
        // the height. Keeping it would add both.
        headInfoLogic.SetDeltHeight(0f);
        bAttachInModel = false;
    }
}
