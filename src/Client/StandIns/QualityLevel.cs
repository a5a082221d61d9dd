// Stand-in: belongs to the graphics quality.
public enum QualityLevel { VeryLow = 0, Low = 1, Medium = 2, High = 3 }
