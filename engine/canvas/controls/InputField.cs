using System.Text;

namespace Engine;

public enum ContentType { Standard, IntegerNumber, Password }

/// One line that the player writes. The text is a child that this keeps up to date, and so is the hint shown while it is empty.
public class InputField : Selectable, IPointerClick, IDrag, ITyping
{
    const float CaretWidth = 2;
    /// Where no limit is set.
    const int MostCharacters = 1000;

    string content = "", composition = "";
    int caret, anchor;
    bool editing;
    double blink;
    Image? mark;
    RectTransform? view;
    float scrolled;

    public Text? textComponent;
    public Graphic? placeholder;
    /// Seen while the player writes here.
    public Graphic? focusFrame;
    public int characterLimit;
    /// For what a record of that size has to hold: as UTF-8, where a Chinese character takes three.
    public int byteLimit;
    public ContentType contentType;
    public Color caretColor = Color.White, selectionColor = new(.35f, .6f, .85f, .5f);
    /// `onSubmit`: ended with the return key.
    public Signal<string> onValueChanged = new(), onEndEdit = new(), onSubmit = new();

    [Authored]
    public string text
    {
        get => content;
        set
        {
            value = Fitting(value ?? "", 0);
            if (content == value) return;
            content = value;
            (caret, anchor) = (content.Length, content.Length);
            Show();
            if (IsActiveAndEnabled) onValueChanged.Invoke(content);
        }
    }

    public bool isFocused => editing;

    int First => Math.Min(caret, anchor);
    int Last => Math.Max(caret, anchor);

    public override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    public override void OnDisable()
    {
        Stop();
        if (IsPointedAt) World.Current.Display.TextCursor = false;
    }

    public override void OnPointerEnter(PointerData data)
    {
        base.OnPointerEnter(data);
        World.Current.Display.TextCursor = IsInteractable();
    }

    public override void OnPointerExit(PointerData data)
    {
        base.OnPointerExit(data);
        World.Current.Display.TextCursor = false;
    }

    // ---- editing begins and ends with the selection

    public override void OnSelect()
    {
        if (!IsInteractable()) return;
        editing = true;
        (anchor, caret) = (0, content.Length);
        Show();
    }

    public override void OnDeselect() => Stop();

    void Stop()
    {
        if (!editing) return;
        editing = false;
        composition = "";
        World.Current.Input.TextArea = null;
        Show();
        onEndEdit.Invoke(content);
    }

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!editing) OnSelect();               // selected before, but switched off since
        if (editing && data.button == 0) caret = anchor = IndexUnder(data);
        Show();
    }

    public void OnPointerClick(PointerData data) { }

    public void OnDrag(PointerData data)
    {
        if (!editing || data.button != 0) return;
        caret = IndexUnder(data);
        Show();
    }

    int IndexUnder(PointerData data)
    {
        if (textComponent == null || !textComponent.rectTransform.ScreenToLocal(data.position, rectTransform.FindCanvas()?.EventCamera, out var at)) return caret;
        return Math.Min(textComponent.IndexAt(at.X - textComponent.rectTransform.rect.x), content.Length);
    }

    // ---- typing

    public void OnType(in InputEvent e)
    {
        if (!editing) return;
        switch (e.Kind)
        {
            case InputKind.Text: Insert(e.Text); break;
            case InputKind.Composition: composition = e.Text; break;
            case InputKind.KeyDown when composition.Length == 0: Press(e.Key, e.Control, e.Shift); break;
        }
        blink = 0;
        Show();
    }

    void Press(Key key, bool control, bool shift)
    {
        switch (key)
        {
            case Key.Return or Key.Escape:
                World.Current.Input.Consume(key);
                EventSystem.Current?.SetSelected(null);
                if (key == Key.Return) onSubmit.Invoke(content);
                break;
            case Key.Tab: GoToNext(shift ? -1 : 1); break;
            case Key.Backspace: Erase(-1); break;
            case Key.Delete: Erase(1); break;
            case Key.Left: Go(shift || First == Last ? Step(caret, -1) : First, shift); break;
            case Key.Right: Go(shift || First == Last ? Step(caret, 1) : Last, shift); break;
            case Key.Home: Go(0, shift); break;
            case Key.End: Go(content.Length, shift); break;
            case Key.A when control: (anchor, caret) = (0, content.Length); break;
            case Key.C when control: Copy(); break;
            case Key.X when control:
                Copy();
                Insert("");
                break;
            case Key.V when control: Insert(Device.ReadClipboard()); break;
        }
    }

    /// Of the fields on the same canvas, in the order of drawing.
    void GoToNext(int way)
    {
        var fields = rectTransform.FindCanvas()!.Root.GetComponentsInChildren<InputField>().FindAll(static f => f.IsActiveAndEnabled && f.IsInteractable());
        if (fields.Count == 0) return;
        var next = fields[(fields.IndexOf(this) + way + fields.Count) % fields.Count];
        EventSystem.Current?.SetSelected(next.gameObject);
    }

    void Go(int to, bool select)
    {
        caret = to;
        if (!select) anchor = to;
    }

    /// The next boundary; two halves of one character are never parted.
    int Step(int from, int way)
    {
        var to = Math.Clamp(from + way, 0, content.Length);
        return to > 0 && to < content.Length && char.IsLowSurrogate(content[to]) ? to + way : to;
    }

    void Copy()
    {
        if (First < Last && contentType != ContentType.Password) Device.WriteClipboard(content[First..Last]);
    }

    void Erase(int way)
    {
        if (First == Last) anchor = Step(caret, way);
        Insert("");
    }

    void Insert(string typed)
    {
        var next = string.Concat(content.AsSpan(0, First), typed = Fitting(typed, content.Length - (Last - First)), content.AsSpan(Last));
        caret = anchor = First + typed.Length;
        composition = "";
        if (next == content) return;
        content = next;
        onValueChanged.Invoke(content);
    }

    /// What of a text may come in: one line of the right kind, as long as there is room.
    string Fitting(string typed, int taken)
    {
        var fitting = FittingCharacters(typed, taken);
        if (byteLimit <= 0) return fitting;
        var room = byteLimit - (taken == 0 ? 0 : Encoding.UTF8.GetByteCount(content.AsSpan(0, First)) + Encoding.UTF8.GetByteCount(content.AsSpan(Last)));
        int end = 0;
        foreach (var rune in fitting.EnumerateRunes())
        {
            if ((room -= rune.Utf8SequenceLength) < 0) break;
            end += rune.Utf16SequenceLength;
        }
        return fitting[..end];
    }

    string FittingCharacters(string typed, int taken)
    {
        var room = Math.Max((characterLimit > 0 ? characterLimit : MostCharacters) - taken, 0);
        var kept = string.Concat(typed.Where((c, i) => c >= ' ' && c != 127 && (contentType != ContentType.IntegerNumber || char.IsAsciiDigit(c) || c == '-' && i == 0 && taken == 0)).Take(room));
        return kept.Length > 0 && char.IsHighSurrogate(kept[^1]) ? kept[..^1] : kept;
    }

    // ---- what is seen

    string Shown => Readable(content);

    string Readable(string text) => contentType == ContentType.Password ? new('●', text.Length) : text;

    void Show()
    {
        if (focusFrame != null) focusFrame.Enabled = editing;
        if (placeholder != null) placeholder.Enabled = content.Length == 0 && composition.Length == 0;
        if (textComponent == null) return;
        textComponent.richText = false;
        textComponent.text = composition.Length == 0 ? Shown : Shown.Insert(Math.Min(caret, Shown.Length), Readable(composition));
        textComponent.horizontalOverflow = HorizontalOverflow.Overflow;
        if (!IsActiveAndEnabled) return;
        if (mark == null) mark = MakeMark();
        mark.Enabled = editing;
        if (!editing)
        {
            ScrollTo(0);
            return;
        }
        var selection = First < Last && composition.Length == 0;
        float from = textComponent.CaretAt(selection ? First : caret + composition.Length), to = selection ? textComponent.CaretAt(Last) : from + CaretWidth;
        KeepInSight(textComponent.CaretAt(caret + composition.Length));
        var line = textComponent.fontSize * 1.2f;
        var r = mark.rectTransform;
        (r.anchorMin, r.anchorMax, r.pivot) = (new(0, .5f), new(0, .5f), new(0, .5f));
        (r.anchoredPosition, r.sizeDelta) = (new(from - scrolled, 0), new(to - from, line));
        mark.color = selection ? selectionColor : caretColor;
        PlaceInputMethod(r);
    }

    /// Behind the text, and both in a frame that takes the text's place and cuts off what is too long for it.
    Image MakeMark()
    {
        var text = textComponent!.rectTransform;
        view = new RectTransform();
        var frame = new GameObject("View", text.Parent, view) { Layer = gameObject.Layer };
        view.SiblingIndex = text.SiblingIndex;
        (view.anchorMin, view.anchorMax, view.pivot) = (text.anchorMin, text.anchorMax, text.pivot);
        (view.sizeDelta, view.anchoredPosition) = (text.sizeDelta, text.anchoredPosition);
        frame.AddComponent<RectMask>();
        var o = new GameObject("Caret", view, new RectTransform()) { Layer = gameObject.Layer };
        text.SetParent(view, keepWorld: false);
        text.Fill();
        return o.AddComponent<Image>(i => i.raycastTarget = false);
    }

    void KeepInSight(float x)
    {
        var room = Math.Max(view!.rect.width - CaretWidth, 0);
        var end = Math.Max(textComponent!.CaretAt(int.MaxValue) - room, 0);
        ScrollTo(Math.Min(Math.Clamp(scrolled, x - room, x), end));
    }

    void ScrollTo(float x)
    {
        scrolled = x;
        textComponent!.rectTransform.anchoredPosition = new(-x, 0);
    }

    void PlaceInputMethod(RectTransform at)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        at.GetWorldCorners(corners);
        var camera = rectTransform.FindCanvas()?.EventCamera;
        Vector2 low = RectTransform.WorldToScreen(corners[0], camera), high = RectTransform.WorldToScreen(corners[2], camera);
        World.Current.Input.TextArea = new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        World.Current.Input.TextIsSecret = contentType == ContentType.Password;
    }

    public override void OnFrame()
    {
        if (!editing || mark == null) return;
        blink += Time.FrameDelta;
        if (First == Last) mark.Enabled = blink % 1.06 < .53;
    }
}
