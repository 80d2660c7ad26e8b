namespace Client;

/// Takes its object along a line, a curve or a parabola and scales it on the way.
public sealed class CustomTweenCurve : Component
{
    /// 1 line, 2 and 3 curves with one and two control points, 4 parabola.
    public int iType = 1;
    /// 1 in the world, else in the parent's space.
    public int iPosType = 1;
    /// For a parabola pC1 is the factor of the squared time and pEnd that of the time.
    public Vector3 pBegin, pC1, pC2, pEnd;
    public float fDuration, m_fDelay;
    public Ease pEase = Ease.Linear;
    /// 0 takes the object's own.
    public float fBeginScale, fEndScale;
    /// Goes before `pEase`.
    public AnimationCurve? customCurve;
    /// Told each step, and at the end.
    public LuaFunction? onUpdate, onComplete;

    Tween? m_pTweener;
    object? m_oUpdateParam, m_oComplateParam;
    float m_fTime;
    bool m_bInit, m_bPause;

    public float getTime() => m_fTime;
    public bool getPause() => m_bPause;
    public void SetUpdateCallback(LuaFunction? func, object? param = null) => (onUpdate, m_oUpdateParam) = (func, param);
    public void SetComplateCallBack(LuaFunction? func, object? param = null) => (onComplete, m_oComplateParam) = (func, param);

    public void init()
    {
        if (fBeginScale == 0) fBeginScale = transform.LocalScale.X;
        if (fEndScale == 0) fEndScale = transform.LocalScale.X;
        m_bInit = true;
    }

    /// One that still runs is completed first.
    public void play()
    {
        if (!m_bInit) init();
        m_pTweener?.Kill(complete: true);
        reset(true);
        m_pTweener = Tween.To(() => m_fTime, t => m_fTime = t, 1, fDuration).SetDelay(m_fDelay).SetTarget(this).OnStep(Step).OnComplete(Complete);
        if (customCurve != null) m_pTweener.SetEase(customCurve);
        else m_pTweener.SetEase(pEase);
    }

    public void reset(bool bShow)
    {
        m_bPause = false;
        m_fTime = 0;
        Put(pBegin);
        gameObject.SetActive(bShow);
    }

    public void togglePause()
    {
        if (m_pTweener is null) return;
        m_bPause = !m_bPause;
        m_pTweener.TogglePause();
    }

    public void stop(bool bComplete)
    {
        if (m_pTweener is not { } running) return;
        m_bPause = false;
        m_fTime = 0;
        m_pTweener = null;
        running.Kill(bComplete);
    }

    void Step()
    {
        Put(Point(m_fTime));
        Tell(onUpdate, m_oUpdateParam, m_fTime);
    }

    void Complete()
    {
        m_pTweener = null;
        m_bPause = false;
        m_fTime = 0;
        Tell(onComplete, m_oComplateParam, null);
    }

    /// Arguments that are not there are left out.
    void Tell(LuaFunction? function, object? param, float? time)
    {
        if (function is null) return;
        List<object?> arguments = [gameObject];
        if (time is { } t) arguments.Add(t);
        if (param != null) arguments.Add(param);
        function.CallWith([.. arguments]);
    }

    void Put(Vector3 point)
    {
        if (iPosType == 1) transform.Position = point;
        else transform.LocalPosition = point;
        transform.LocalScale = new Vector3(fBeginScale + (fEndScale - fBeginScale) * m_fTime);
    }

    Vector3 Point(float t) => iType switch
    {
        1 => calcBezierPoint1(t, pBegin, pEnd),
        2 => calcBezierPoint2(t, pBegin, pC1, pEnd),
        3 => calcBezierPoint3(t, pBegin, pC1, pC2, pEnd),
        4 => calcParabolaPoint(t, pBegin, pC1, pEnd),
        _ => Vector3.Zero,
    };

    public static Vector3 calcBezierPoint1(float t, Vector3 begin, Vector3 end) => (1 - t) * begin + t * end;
    public static Vector3 calcBezierPoint2(float t, Vector3 begin, Vector3 c, Vector3 end) => (1 - t) * (1 - t) * begin + 2 * t * (1 - t) * c + t * t * end;

    public static Vector3 calcBezierPoint3(float t, Vector3 begin, Vector3 c1, Vector3 c2, Vector3 end)
    {
        float r = 1 - t;
        return r * r * r * begin + 3 * r * r * t * c1 + 3 * r * t * t * c2 + t * t * t * end;
    }

    /// It goes half as far again as the time says.
    public static Vector3 calcParabolaPoint(float t, Vector3 begin, Vector3 squared, Vector3 plain)
    {
        float u = 1.5f * t;
        return (begin + squared * u * u + plain * u) with { Z = 0 };
    }
}
