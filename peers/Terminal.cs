namespace Peers;

/// Where whoever started the servers reads what goes wrong.
static class Terminal
{
    public static void Say(string text)
    {
        try { Console.Error.WriteLine(text); }
        catch (IOException) { }                 // it has been closed, and others still play
    }
}
