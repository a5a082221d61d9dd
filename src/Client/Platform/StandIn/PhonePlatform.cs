using Engine;
using TvSdk;

/// <summary>Replaces the account platform and the phone's Java classes, which do not exist on desktop computers.</summary>
public static class PhonePlatform
{
    /// <summary>Must be called once, before the game uses any of these services.</summary>
    public static void Register()
    {
        var account = new AccountPlatform();
        PhoneCalls.Register(GameInterfaceImplPlatform.javaClass, account);
        PhoneCalls.Register(GameInterfaceImplPlatform.javaClassWrapper, account);
        PhoneCalls.Register(ConfigInterfaceImplPlatform.javaClass, new AccountSettings());
        var device = new PhoneDevice();
        PhoneCalls.Register(AndroidHelper.PLATFORM_CLASS, device);
        PhoneCalls.Register("com.dikra.diskutils.DiskUtils", new Disk());
        PhoneCalls.Register("currentActivity", device);
        PhoneCalls.Register(DeviceNative.DeviceInterfaceAndroid.DeviceInfoClass, device);
        PhoneCalls.Register(tvKRSDK.SDKLibsManager.JAVA_CLASS_NAME, device);
        PhoneCalls.Register(LocalNotificationAndroid.fullClassName, new PhoneReminders());
        PhoneCalls.Register(com.trvn.media.cos.AndroidNative.Bridge, new PhoneStorage());
        PhoneCalls.Register(com.trvn.media.image.TakePhotoAndroid.Picker, new PhonePictures());
    }
}
