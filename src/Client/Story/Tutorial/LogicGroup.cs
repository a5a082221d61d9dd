using Engine;
using static NewbieLogicScripts.Environment_Sensor;

namespace NewbieLogicScripts;

/// <summary>The data that a group passes to each of its steps.</summary>
public class DataContext
{
    public int arg1, arg2;
}

/// <summary>A step of the tutorial. It ends when it notifies its owner, which can happen immediately, in a task or in response to an event.</summary>
public abstract class ILogicImpl
{
    public abstract bool Excute(ILogicOwner logicOwner, DataContext? dataContext);
    public virtual void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type) { }
    public virtual void Release(ILogicOwner logicOwner) { }
}

/// <summary>A step that ends immediately.</summary>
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

/// <summary>A step that waits for an event.</summary>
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

/// <summary>The functions of a group that its steps can call.</summary>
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

/// <summary>Runs steps one after another, at most one per frame. A group can only be run once.</summary>
public class LogicGroup : ILogicOwner
{
    public string LogicGroupName = "";
    public DataContext? dataContext;
    /// <summary>The current step. It is kept after its end, and receives events until the next one starts.</summary>
    public ILogicImpl? currentLogicImpl;
    public bool bCurrentLogicImplRunComplete;
    public int currentLogicIndex = -1;
    /// <summary>The steps of this group. Those that have ended are replaced by null.</summary>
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
