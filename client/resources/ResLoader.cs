namespace Client;

public static class ResLoader
{
    /// Rises with each scene change behind the loading window.
    public static int loadingRandomSeed;
}
