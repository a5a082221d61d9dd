using Engine;
using TvSdk;

/// <summary>Computers have neither the account platform nor the phone's classes; these take their place.</summary>
public static class PhonePlatform
{
    /// <summary>Called once, before the game asks for anything.</summary>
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
