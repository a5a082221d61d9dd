using Engine;
using static NewbieLogicScripts.Environment_Sensor;

namespace NewbieLogicScripts;

/// <summary>What a group hands to each of its steps.</summary>
public class DataContext
{
    public int arg1, arg2;
}

/// <summary>One step of the first night. It ends only by telling its owner so: at once, from a task of its own, or from an event.</summary>
public abstract class ILogicImpl
{
    public abstract bool Excute(ILogicOwner logicOwner, DataContext? dataContext);
    public virtual void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type) { }
    public virtual void Release(ILogicOwner logicOwner) { }
}

/// <summary>A step that is over as soon as it has begun.</summary>
public abstract class ShortStep : ILogicImpl
{
    public sealed override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        Do();
        logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        return true;
    }

    protected abstract void Do();
}

/// <summary>A step that lasts until something has happened.</summary>
public abstract class WaitForSensor(Environment_Sensor_Type sensor) : ILogicImpl
{
    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        logicOwner.Register_Environment_Sensor(sensor);
        return true;
    }

    public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type)
    {
        if (sensor_type == sensor) logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

/// <summary>What a step may ask of its group.</summary>
public interface ILogicOwner
{
    void IsInExcuteState();
    void Update();
    void StartExcute();
    void Init(string logicGroupName, List<ILogicImpl?> preDefineData);
    DataContext? GetDataContext();
    void PopCurrentLogicImplAndExcuteNextImpl();
    void Register_Environment_Sensor(Environment_Sensor_Type sensor_type);
    void UnRegister_Environment_Sensor(Environment_Sensor_Type sensor_type);
    void OnEvent(Environment_Sensor_Type sensor_type);
}

/// <summary>Runs steps one after the other, at most one in a frame, and each list once.</summary>
public class LogicGroup : ILogicOwner
{
    public string LogicGroupName = "";
    public DataContext? dataContext;
    /// <summary>It stays after its end, and hears events, until the next one begins.</summary>
    public ILogicImpl? currentLogicImpl;
    public bool bCurrentLogicImplRunComplete;
    public int currentLogicIndex = -1;
    /// <summary>Steps that have ended are let go.</summary>
    public List<ILogicImpl?> preDefinedataContext = [];

    public void Init(string logicGroupName, List<ILogicImpl?> preDefineData) => preDefinedataContext = preDefineData;

    public void StartExcute()
    {
        if (currentLogicIndex == -1) StartNext();
    }

    public void Update()
    {
        if (bCurrentLogicImplRunComplete) StartNext();
    }

    void StartNext()
    {
        bCurrentLogicImplRunComplete = false;
        if (currentLogicIndex >= preDefinedataContext.Count - 1) return;
        currentLogicImpl = preDefinedataContext[++currentLogicIndex];
        currentLogicImpl?.Excute(this, dataContext);
    }

    public void PopCurrentLogicImplAndExcuteNextImpl()
    {
        if (currentLogicImpl == null) return;
        currentLogicImpl.Release(this);
        preDefinedataContext[currentLogicIndex] = null;
        bCurrentLogicImplRunComplete = true;
    }

    public void OnEvent(Environment_Sensor_Type sensor_type) => currentLogicImpl?.OnEvent(this, sensor_type);
    public void Register_Environment_Sensor(Environment_Sensor_Type sensor_type) => Sensor?.AddEvent(sensor_type);
    public void UnRegister_Environment_Sensor(Environment_Sensor_Type sensor_type) => Sensor?.RemoveEvent(sensor_type);
    public DataContext? GetDataContext() => dataContext;
    public void IsInExcuteState() { }

    static Environment_Sensor? Sensor => NewbieLogic.instance.Lives(out var night) ? night.environment_sensor : null;
}
