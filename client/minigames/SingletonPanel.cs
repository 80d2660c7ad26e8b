namespace Client;

/// Where a panel that is made on first use comes from, and where it stands.
public class SingletonPanelInfo(string path, GameObject? parentGo)
{
    public string m_path = path;
    public GameObject? m_parentGo = parentGo;
    public Vector3 m_localPosition, m_localRotation, m_localScale = Vector3.One;
}

/// A panel of which there is one. The scene's main script says where it comes from; the first request makes it, hidden.
public abstract class SingletonPanel<T> : BasePanelU5 where T : SingletonPanel<T>, new()
{
    static T? s_ist;

    public static SingletonPanelInfo? s_panelInfo;

    static SingletonPanel() => Statics.AtReset(() => (s_ist, s_panelInfo) = (null, null));

    /// None where the scene has not said what it is made of, or the template is missing.
    public static T? GetInstance()
    {
        if (s_ist != null) return s_ist;
        if (s_panelInfo is not { } info)
        {
            Log.Error($"{typeof(T).Name} has not been registered in this scene");
            return null;
        }
        if (ResLoader.LoadPrefabInstance(info.m_path, null, false) is not { } go) return null;
        var parent = info.m_parentGo != null ? info.m_parentGo : GameObject.Find("Anchor");
        if (parent != null) go.transform.SetParent(parent.transform, keepWorld: false);
        (go.transform.LocalPosition, go.transform.LocalRotation, go.transform.LocalScale) = (info.m_localPosition, Rotations.Euler(info.m_localRotation), info.m_localScale);
        go.Name = info.m_path[(info.m_path.LastIndexOf('/') + 1)..];
        go.SetActive(false);
        s_ist = go.Require<T>();
        s_ist.InitBase();
        return s_ist;
    }

    public virtual void Display() => gameObject.SetActive(true);
    public virtual void Hide() => gameObject.SetActive(false);
}
