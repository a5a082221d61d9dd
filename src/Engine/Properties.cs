[assembly: Engine.PropertiesAreData]
