// Copying a widget at runtime also copies its properties.
[assembly: Engine.PropertiesAreData]
