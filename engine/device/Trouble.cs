namespace Engine;

/// Where the device layer reports what went wrong.
static class Trouble
{
    internal static Action<string> Report = Console.Error.WriteLine;
}
