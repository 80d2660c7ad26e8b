namespace Engine;

/// Shows one of several options, and all of them while it is open. The template is a child that is copied for the list:
/// a panel with one toggle, which is copied for each option.
public class Dropdown : Selectable, IPointerClick
{
    int chosen;
    GameObject? list, shade;

    public Text? captionText;
    public RectTransform? template;
    public List<string> options = [];
    public Signal<int> onValueChanged = new();

    [Authored]
    public int value
    {
        get => chosen;
        set
        {
            value = Math.Clamp(value, 0, Math.Max(options.Count - 1, 0));
            if (chosen == value) return;
            chosen = value;
            ShowCaption();
            if (IsActiveAndEnabled) onValueChanged.Invoke(chosen);
        }
    }

    public void AddOptions(List<string> more)
    {
        options.AddRange(more);
        ShowCaption();
    }

    void ShowCaption()
    {
        if (captionText != null) captionText.text = chosen < options.Count ? options[chosen] : "";
    }

    public override void OnEnable()
    {
        base.OnEnable();
        if (template != null) template.gameObject.SetActive(false);
        ShowCaption();
    }

    public override void OnDisable() => Hide();

    public void OnPointerClick(PointerData data)
    {
        if (data.button != 0 || !IsInteractable()) return;
        if (list != null) Hide();
        else Show();
    }

    public void Show()
    {
        if (list != null || template == null || rectTransform.FindCanvas() is not { } canvas) return;
        MakeShade(canvas);

        list = Instantiate(template.gameObject, template.Parent);
        list.Name = "Dropdown list";
        if (list.GetComponentInChildren<Toggle>(true) is { } pattern)
        {
            for (var i = 0; i < options.Count; i++) MakeOption(pattern, i);
            pattern.gameObject.SetActive(false);
        }
        RaiseAbove(list, canvas, 2);
        list.SetActive(true);
    }

    void MakeOption(Toggle pattern, int index)
    {
        var option = Instantiate(pattern.gameObject, pattern.transform.Parent);
        option.Name = options[index];
        if (option.GetComponentInChildren<Text>(true) is { } label) label.text = options[index];
        option.SetActive(true);
        var toggle = option.GetComponent<Toggle>()!;
        toggle.isOn = index == chosen;
        toggle.onValueChanged.AddListener(_ => Choose(index));
    }

    void Choose(int index)
    {
        value = index;
        Hide();
    }

    /// Covers the canvas, so that a click beside the list closes it.
    void MakeShade(Canvas canvas)
    {
        shade = new GameObject("Dropdown shade", canvas.Root.transform, new RectTransform()) { Layer = gameObject.Layer };
        shade.AddComponent<Image>(i => i.color = Color.Clear);
        shade.AddComponent<Button>().onClick.AddListener(Hide);
        ((RectTransform)shade.transform).Fill();
        RaiseAbove(shade, canvas, 1);
    }

    static void RaiseAbove(GameObject o, Canvas canvas, int by)
    {
        var own = o.Require<Canvas>();
        (own.overrideSorting, own.sortingLayer, own.sortingOrder) = (true, canvas.sortingLayer, canvas.Root.sortingOrder + 400 + by);
        o.Require<GraphicRaycaster>();
    }

    public void Hide()
    {
        if (list != null) Destroy(list);
        if (shade != null) Destroy(shade);
        list = shade = null;
    }
}
