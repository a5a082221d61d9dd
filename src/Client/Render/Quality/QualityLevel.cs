/// <summary>The graphics quality. The value is also the index of the level in each quality setting.</summary>
public enum QualityLevel { VeryLow = 0, Low = 1, Medium = 2, High = 3 }

public enum MemoryLevel { Low = 0, Medium = 1, High = 2 }

/// <summary>A component that is adjusted to the quality level.</summary>
public interface EngineEffect
{
    void SetQualityLevel(QualityLevel level);
}

/// <summary>A component that is updated with the scene every frame.</summary>
public interface UpdateEffect
{
    void UpdateLogic();
}
