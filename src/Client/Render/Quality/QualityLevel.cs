/// <summary>How much the device draws. The level is also the column of every switch.</summary>
public enum QualityLevel { VeryLow = 0, Low = 1, Medium = 2, High = 3 }

public enum MemoryLevel { Low = 0, Medium = 1, High = 2 }

/// <summary>A component that follows the quality level.</summary>
public interface EngineEffect
{
    void SetQualityLevel(QualityLevel level);
}

/// <summary>A component that takes part in the scene's step of every frame.</summary>
public interface UpdateEffect
{
    void UpdateLogic();
}
