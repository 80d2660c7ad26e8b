namespace Client;

/// One place on the beam. Its icon shows while it is open.
public class MOXA_FreeSpinItem : Component
{
    public UISprite? icon;

    ActManager? runner;
    bool state;

    internal ActManager m_actManager => runner.Live ?? (runner = (icon != null ? icon.gameObject : gameObject).Require<ActManager>());

    public override void OnCreate() => _ = m_actManager;

    public bool GetState() => state;

    public void SetState(bool b)
    {
        state = b;
        SetIconShow(b);
    }

    public void SetIconShow(bool b)
    {
        if (icon != null) icon.gameObject.SetActive(b);
    }
}
