// Copies of living widgets keep what their properties say.
[assembly: Engine.PropertiesAreData]
