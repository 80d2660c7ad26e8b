/*
 * Gives scripts flat static calls for work on transforms, components, camera stacks, files and
 * number texts, and for enum and bit handling. Most setters and getters test their object first
 * and then do nothing or return null, so a script need not check before calling. The classes keep
 * no state between calls except one shared text buffer, which is emptied at the start of each use.
 * The file calls touch the disk directly, so their results hold only for the moment of the call.
 */
using System.Globalization;
using System.Text;

namespace Client;

/// Short ways for scripts: one call where the classes themselves would take several. What is missing is left alone.
public static class LuaUtil
{
    /// <summary>
    /// Shared by all calls of GetGoldNumString to avoid a new builder each time, so two calls must
    /// not overlap on different threads.
    /// </summary>
    static readonly StringBuilder goldText = new(20);

    // ---- transforms; angles in degrees

    public static void SetLocalScale(Transform? t, float val) => SetLocalScaleXYZ(t, val, val, val);
    public static void SetLocalScaleXYZ(Transform? t, float x, float y, float z) { if (t != null) t.LocalScale = new(x, y, z); }
    public static void SetLocalPosition(Transform? t, float x, float y, float z) { if (t != null) t.LocalPosition = new(x, y, z); }
    public static void SetPosition(Transform? t, float x, float y, float z) { if (t != null) t.Position = new(x, y, z); }
    public static void SetLocalRotation(Transform? t, float x, float y, float z) => SetLocalEulerAngles(t, x, y, z);
    public static void SetRotation(Transform? t, float x, float y, float z) => SetEulerAngles(t, x, y, z);
    public static void SetLocalEulerAngles(Transform? t, float x, float y, float z) { if (t != null) t.LocalEulerAngles = new(x, y, z); }
    public static void SetEulerAngles(Transform? t, float x, float y, float z) { if (t != null) t.EulerAngles = new(x, y, z); }

    /// <summary>
    /// The pattern test makes this a no-op for a plain Transform, as only a RectTransform has an
    /// anchored position.
    /// </summary>
    public static void SetAnchoredPos(Transform? t, float px, float py) { if (t != null && t is RectTransform r) r.anchoredPosition = new(px, py); }
    /// <summary>
    /// Reads the present position and replaces X alone, so Y keeps its value; SetAnchoredPosY
    /// mirrors this.
    /// </summary>
    public static void SetAnchoredPosX(Transform? t, float px) { if (t != null && t is RectTransform r) r.anchoredPosition = r.anchoredPosition with { X = px }; }
    public static void SetAnchoredPosY(Transform? t, float py) { if (t != null && t is RectTransform r) r.anchoredPosition = r.anchoredPosition with { Y = py }; }

    public static void SetTextColor(Graphic? text, float r, float g, float b, float a) { if (text != null) text.color = new Color(r, g, b, a); }
    public static void SetImageColor(Graphic? image, float r, float g, float b, float a) => SetTextColor(image, r, g, b, a);

    // ---- components

    public static Component? GetComponentInChildren(Transform? t, Type type) => GetComponentsInChildren(t, type).FirstOrDefault();
    /// <summary>
    /// The type is known only at run time, so every component is fetched and then filtered.
    /// IsInstanceOfType also accepts subclasses. A null transform gives an empty array, from which
    /// GetComponentInChildren makes null.
    /// </summary>
    public static Component[] GetComponentsInChildren(Transform? t, Type type) =>
        t == null ? [] : [.. t.GetComponentsInChildren<Component>().Where(type.IsInstanceOfType)];

    public static Canvas? GetCanvas(Transform? t) => Get<Canvas>(t);
    public static Animator? GetAnimator(Transform? t) => Get<Animator>(t);
    public static ClipPlayer? GetAnimation(Transform? t) => Get<ClipPlayer>(t);
    public static ScrollView? GetScrollRect(Transform? t) => Get<ScrollView>(t);
    public static Camera? GetCamera(Transform? t) => Get<Camera>(t);
    public static LayoutGroup? GetLayoutGroup(Transform? t) => Get<LayoutGroup>(t);
    public static BoxCollider? GetBoxCollider(Transform? t) => Get<BoxCollider>(t);
    public static Collider? GetCollider(Transform? t) => Get<Collider>(t);
    public static Graphic? GetGraphic(Transform? t) => Get<Graphic>(t);

    /// <summary>
    /// Looks through GetComponent on the transform given, and turns a missing transform into null
    /// instead of an exception.
    /// </summary>
    static T? Get<T>(Transform? t) where T : Component => t != null ? t.GetComponent<T>() : null;

    public static void AddUICameraStack(Camera? camera)
    {
        // Only a main camera of kind Base takes the overlay. The Contains test keeps a repeated
        // call from stacking the same camera twice.
        if (camera != null && Camera.Main is { kind: CameraKind.Base } main && !main.Stack.Contains(camera)) main.Stack.Add(camera);
    }

    public static void RemoveUICameraStack(Camera? camera)
    {
        // Works on whichever camera is main at this moment, with the same Base condition as when
        // adding.
        if (camera != null && Camera.Main is { kind: CameraKind.Base } main) main.Stack.Remove(camera);
    }

    // ---- files

    public static bool FileIsExist([OwnPath] string? path) => File.Exists(path);
    public static LuaFileInfo GetFileInfo([OwnPath] string path) => new(path);
    /// <summary>
    /// An empty path counts as length 0, but any other path must name an existing file:
    /// FileInfo.Length throws for a missing one, where LuaFileInfo.Length gives 0.
    /// </summary>
    public static long GetFileLength([OwnPath] string? path) => string.IsNullOrEmpty(path) ? 0 : new FileInfo(path).Length;
    /// <summary>
    /// File.Exists is false for null, an empty path and a directory, so none of these reaches
    /// Delete.
    /// </summary>
    public static void RemoveFile([UserPath] string? path) { if (File.Exists(path)) File.Delete(path); }

    /// Keeps it when it was written today.
    public static void RemoveFileToday([UserPath] string? path)
    {
        // Compares calendar days in local time, not elapsed hours: a file written at 23:59 no
        // longer counts as today's two minutes later.
        if (File.Exists(path) && File.GetLastWriteTime(path).Date != DateTime.Now.Date) File.Delete(path);
    }

    // ---- texts

    /// In groups of three digits, or of four.
    public static string GoldToString(long num, int len) => len == 3 ? num.ToString("N0", CultureInfo.InvariantCulture) : GetGoldNumString(num, "，");

    /// A comma before every fourth character from the right; the sign is a character too.
    public static string GetGoldNumString(long iGoldNum, string comma)
    {
        var digits = iGoldNum.ToString(CultureInfo.InvariantCulture);
        // Must come first, since the buffer still holds the text of the previous call.
        goldText.Clear();
        for (int i = 0; i < digits.Length; i++)
        {
            // Counts the characters still to come: for 123456, i = 2 leaves 4, so the result is
            // 12,3456. The test i > 0 stops a leading comma when the length is itself a multiple
            // of four.
            if (i > 0 && (digits.Length - i) % 4 == 0) goldText.Append(comma);
            goldText.Append(digits[i]);
        }
        return goldText.ToString();
    }

    public static bool StringIsNullOrEmpty(string? str) => string.IsNullOrEmpty(str);
}

/// A file as scripts see it.
public sealed class LuaFileInfo([OwnPath] string path)
{
    /// <summary>
    /// FileInfo reads its state from disk on first use and then keeps it, so these properties
    /// describe one snapshot; make a new LuaFileInfo to see later changes.
    /// </summary>
    readonly FileInfo file = new(path);
    public bool Exists => file.Exists;
    public long Length => file.Exists ? file.Length : 0;
    public DateTime LastWriteTime => file.LastWriteTime;
}

/// Enumerations are whole numbers in scripts; these turn them into what they are in C#, and into their names.
public static class LuaCSharpEnumUtil
{
    public static int EnumToInt32(object? e) => Util.EnumToInt32(e);

    [return: Exact]
    public static object Int32ToEnum(Type t, int e) => Util.Int32ToEnum(t, e);

    public static string EnumToStr(object? e) => Util.EnumToStr(e);
}

/// On 32 bits; scripts themselves count with 64.
public static class LuaBitwiseOperationHelper
{
    /// <summary>
    /// C# uses only the low five bits of the count for an int, so shifting by 33 shifts by 1.
    /// </summary>
    public static int NumberShiftLeft(int iNumber, int iShiftBit) => iNumber << iShiftBit;
    /// <summary>
    /// The shift keeps the sign: -8 shifted by 1 is -4.
    /// </summary>
    public static int NumberShiftRight(int iNumber, int iShiftBit) => iNumber >> iShiftBit;
    public static int NumberAnd(int iNumber1, int iNumber2) => iNumber1 & iNumber2;
    public static int NumberOr(int iNumber1, int iNumber2) => iNumber1 | iNumber2;
    /// <summary>
    /// The shift binds tighter than the bitwise or: value 5 with index 1 is 5 | 2 = 7. Index 31
    /// sets the sign bit, and the result is negative.
    /// </summary>
    public static int Int32SetBit(int nValue, int nTargetIndex) => nValue | 1 << nTargetIndex;
    /// <summary>
    /// Compares with != 0 rather than &gt; 0 because testing bit 31 yields a negative number.
    /// </summary>
    public static bool Int32TestBit(int nValue, int nTargetIndex) => (nValue & 1 << nTargetIndex) != 0;
}
