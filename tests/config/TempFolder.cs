namespace Tests.Configuration;

sealed class TempFolder : IDisposable
{
    readonly string path = Directory.CreateTempSubdirectory("hunt").FullName;

    public static implicit operator string(TempFolder folder) => folder.path;

    public void Dispose() => Directory.Delete(path, true);
}
