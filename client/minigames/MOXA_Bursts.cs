namespace Client;

/// Effects below one object. They come by the dozen, so each is made once, hidden when it is over, and used again.
sealed class MOXA_Bursts(Transform parent)
{
    internal sealed class Burst(string key, GameObject go)
    {
        public readonly string Key = key;
        public readonly GameObject Object = go;
        public readonly List<ParticleSystem> Systems = go.GetComponentsInChildren<ParticleSystem>(includeInactive: true);
        public double Until;
    }

    readonly Dictionary<string, GameObject?> m_effectCache = [];
    readonly List<Burst> playing = [], resting = [];

    /// Fetched once, until `Forget`.
    public GameObject? Template(string key)
    {
        if (!m_effectCache.TryGetValue(key, out var template)) m_effectCache[key] = template = MOXA_Asset.GetAsset(key);
        return template.Live;
    }

    /// None when there is no such effect. Without an end it plays until somebody says how long.
    public Burst? Play(string key, Vector3 place, float seconds = float.PositiveInfinity)
    {
        var burst = resting.Find(b => b.Key == key);
        if (burst is not null) resting.Remove(burst);
        else if (Template(key) is { } template) burst = new(key, EngineObject.Instantiate(template, parent));
        else return null;
        burst.Object.transform.LocalPosition = place;
        burst.Object.SetActive(true);
        EndAfter(burst, seconds);
        playing.Add(burst);
        return burst;
    }

    public static void EndAfter(Burst burst, float seconds) => burst.Until = Time.Game + seconds;

    public void OnFrame()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
            if (playing[i] is var burst && burst.Until <= Time.Game)
            {
                playing.RemoveAt(i);
                burst.Object.SetActive(false);
                resting.Add(burst);
            }
    }

    /// Nothing of it is left.
    public void Forget()
    {
        foreach (var burst in playing) ResLoader.DestroyObject(burst.Object);
        foreach (var burst in resting) ResLoader.DestroyObject(burst.Object);
        playing.Clear();
        resting.Clear();
        m_effectCache.Clear();
    }
}
