namespace Client;

/// One object that is wanted or not, whatever its loading takes: an effect that may be unwanted before it arrives. There is
/// never more than one of it, and the last wish counts.
public sealed class LateObject(string key, bool fromCache = false)
{
    GameObject? loaded;
    bool wanted, loading;
    int life;                       // a load that began in an earlier one brings nothing any more

    public string Key => key;
    public GameObject? Now => loaded.Live;

    /// Shows or hides it; it is loaded when it is first shown. `place` runs once, when it has arrived.
    public void Want(bool shown, Transform? under, Action<GameObject>? place = null)
    {
        wanted = shown;
        if (loaded != null) loaded.SetActive(shown);
        else if (shown && !loading) Tasks.Watch(Load(under, place));
    }

    async Task Load(Transform? under, Action<GameObject>? place)
    {
        loading = true;
        int born = life;
        bool hadParent = under != null;
        GameObject? arrived = null;
        try
        {
            arrived = await ResLoader.LoadPrefabInstanceAsync(key, under, fromCache);
        }
        finally
        {
            if (born == life) loading = false;
        }
        if (arrived == null) return;
        if (born != life || hadParent && under == null)
        {
            ResLoader.DestroyObject(arrived);
            return;
        }
        loaded = arrived;
        place?.Invoke(arrived);
        arrived.SetActive(wanted);
    }

    /// Gives it back, also when it is still on its way.
    public void Release()
    {
        life++;
        wanted = loading = false;
        if (loaded != null) ResLoader.DestroyObject(loaded);
        loaded = null;
    }
}
