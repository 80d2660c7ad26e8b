/*
 * Matches a Lua pattern against a text by backtracking over raw bytes, with limits on steps and on
 * nesting. Search takes its arguments from the Lua stack, tries one start after another and has
 * Push leave the result there. Follow walks the pattern; at a choice or a capture it has Match try
 * the whole rest, mostly through a helper, so an end that comes back is the end of the full match.
 * A capture helper that gets None undoes its change to the shared captures before passing None on.
 * Malformed patterns and spent limits end the search with a ScriptUseException.
 */
using System.Runtime.CompilerServices;
using static Engine.LuaNative;

namespace Engine;

/// Lua's own patterns, for texts in which the library might look until the end of days: nothing can stop it there. This
/// one counts its steps. It finds what the library would find.
unsafe ref struct LuaPatterns
{
    /// <summary>
    /// MostSteps holds for one Search over all its starts. Deepest is how many calls of Match may
    /// be nested, which bounds the use of the C# stack.
    /// </summary>
    const int MostSteps = 50_000_000, MostCaptures = 32, Deepest = 200;
    /// <summary>
    /// None is an answer in place of an end. Open and Place stand in a capture's Length, where a
    /// finished one has 0 or more, so they must stay negative and differ.
    /// </summary>
    const int None = -1, Open = -1, Place = -2;

    /// <summary>
    /// The pairs lie inside the struct itself, so captures need no heap; InlineArray demands
    /// exactly one field.
    /// </summary>
    [InlineArray(MostCaptures)]
    struct Captures { (int Start, int Length) first; }

    readonly ReadOnlySpan<byte> text, pattern;
    Captures captures;
    int level, left, steps;

    LuaPatterns(ReadOnlySpan<byte> text, ReadOnlySpan<byte> pattern)
    {
        this.text = text;
        this.pattern = pattern;
    }

    /// (text, pattern, from, anchored, last end, whole): where the match begins, what comes after it, and its captures;
    /// with `whole` all of it where it has none. A match that ends where the last one did is none.
    public static int Search(LuaEnvironment environment, nint L)
    {
        nuint textLength, patternLength;
        byte* text = lua_textof(L, 1, &textLength), pattern = lua_textof(L, 2, &patternLength);
        // The spans look at Lua's memory without a copy, so both strings must stay on the Lua
        // stack until Push is done.
        var search = new LuaPatterns(new(text, (int)textLength), new(pattern, (int)patternLength));
        // The end that Push gave can come back unchanged: 4 becomes 3 here, and an empty match at
        // 3 is then passed over.
        int last = lua_type(L, 5) == LuaNative.Number ? (int)lua_tointegerx(L, 5, null) - 1 : None;
        // The place behind the last byte counts too, since an empty match fits there: three bytes
        // give starts 0 to 3. A leading `^` is a plain character to Follow; only argument 4
        // anchors.
        for (int at = (int)lua_tointegerx(L, 3, null) - 1; at <= (int)textLength; at++)
        {
            (search.level, search.left) = (0, Deepest);
            int end = search.Match(at, 0);
            if (end != None && end != last) return search.Push(L, at, end, lua_toboolean(L, 6) != 0);
            if (lua_toboolean(L, 4) != 0) break;
        }
        return 0;
    }

    /// <summary>
    /// Answers how many values it pushed: `(a)()` gives start, end and two captures, so 4.
    /// </summary>
    readonly int Push(nint L, int start, int end, bool whole)
    {
        if (lua_checkstack(L, level + 3) == 0) throw new ScriptUseException("too many captures");
        lua_pushinteger(L, start + 1);
        lua_pushinteger(L, end + 1);
        if (level == 0 && whole) PushText(L, start, end - start);
        for (int i = 0; i < level; i++)
            if (captures[i].Length == Place) lua_pushinteger(L, captures[i].Start + 1);
            else if (captures[i].Length == Open) throw new ScriptUseException("unfinished capture");
            else PushText(L, captures[i].Start, captures[i].Length);
        return 2 + (level == 0 && whole ? 1 : level);
    }

    readonly void PushText(nint L, int start, int length)
    {
        fixed (byte* p = text) lua_pushlstring(L, p + start, (nuint)length);
    }

    void Count()
    {
        if (++steps > MostSteps) throw new ScriptUseException("the pattern takes too long on this text");
    }

    // ---- from a place in the text on; answers where the match ends

    int Match(int s, int p)
    {
        // Raised again on the way out, so it measures nesting, not the number of calls.
        if (left-- == 0) throw new ScriptUseException("pattern too complex");
        int end = Follow(s, p);
        left++;
        return end;
    }

    int Follow(int s, int p)
    {
        // Plain items are walked in this loop without nesting: `abc` needs one level. When the
        // pattern runs out, all of it has matched.
        while (p < pattern.Length)
        {
            Count();
            switch (pattern[p])
            {
                case (byte)'(': return At(p + 1) == ')' ? StartCapture(s, p + 2, Place) : StartCapture(s, p + 1, Open);
                case (byte)')': return EndCapture(s, p + 1);
                case (byte)'$' when p + 1 == pattern.Length: return s == text.Length ? s : None;
                case (byte)'%' when At(p + 1) == 'b':
                    if ((s = Balanced(s, p + 2)) == None) return None;
                    p += 4;
                    continue;
                case (byte)'%' when At(p + 1) == 'f':
                    p += 2;
                    if (At(p) != '[') throw new ScriptUseException("missing '[' after '%f' in pattern");
                    int set = EndOfClass(p);
                    // Takes up no text: the byte before must be outside the set and the one here
                    // inside, with 0 standing in beyond either end. `%f[%a]` on "1ab" fits at 1
                    // only.
                    if (IsInSet(s == 0 ? 0 : text[s - 1], p, set - 1) || !IsInSet(s < text.Length ? text[s] : 0, p, set - 1)) return None;
                    p = set;
                    continue;
                case (byte)'%' when At(p + 1) is >= '0' and <= '9':
                    if ((s = Again(s, At(p + 1))) == None) return None;
                    p += 2;
                    continue;
            }

            int next = EndOfClass(p);
            char mark = At(next);
            if (!Fits(s, p, next))
            {
                // These three marks allow zero repetitions, so the walk goes on behind the mark.
                if (mark is not ('*' or '?' or '-')) return None;
                p = next + 1;
                continue;
            }
            switch (mark)
            {
                case '*': return Most(s, p, next);
                case '+': return Most(s + 1, p, next);
                case '-': return Fewest(s, p, next);
                // Tries with the character first; if the rest then fails, the lines below go on
                // without it.
                case '?' when Match(s + 1, next + 1) is not None and var end: return end;
            }
            if (mark != '?') s++;
            p = mark == '?' ? next + 1 : next;
        }
        return s;
    }

    int Most(int s, int p, int next)
    {
        int count = 0;
        for (; Fits(s + count, p, next); count++) Count();
        // Gives back one at a time: `a*ab` on "aaab" takes 3, fails, then takes 2 and ends at 4.
        for (; count >= 0; count--)
            if (Match(s + count, next + 1) is not None and var end) return end;
        return None;
    }

    int Fewest(int s, int p, int next)
    {
        for (; ; s++)
        {
            if (Match(s, next + 1) is not None and var end) return end;
            if (!Fits(s, p, next)) return None;
        }
    }

    int Balanced(int s, int p)
    {
        if (p + 1 >= pattern.Length) throw new ScriptUseException("malformed pattern (missing arguments to '%b')");
        if (s >= text.Length || text[s] != pattern[p]) return None;
        for (int open = 1, i = s + 1; i < text.Length; i++)
        {
            Count();
            // The closing byte is tested first, so that with two equal delimiters the second one
            // closes. `%b()` on "(a(b))c" answers 6.
            if (text[i] == pattern[p + 1])
            {
                if (--open == 0) return i + 1;
            }
            else if (text[i] == pattern[p]) open++;
        }
        return None;
    }

    // ---- captures

    int StartCapture(int s, int p, int kind)
    {
        if (level >= MostCaptures) throw new ScriptUseException("too many captures");
        captures[level++] = (s, kind);
        int end = Match(s, p);
        // Dropped again, or the next alternative would find a capture that isn't part of it.
        if (end == None) level--;
        return end;
    }

    int EndCapture(int s, int p)
    {
        // The innermost open capture is closed, so nested brackets pair up. If the rest fails it
        // is opened again, for a shorter or longer try.
        int open = level - 1;
        while (open >= 0 && captures[open].Length != Open) open--;
        if (open < 0) throw new ScriptUseException("invalid pattern capture");
        captures[open].Length = s - captures[open].Start;
        int end = Match(s, p);
        if (end == None) captures[open].Length = Open;
        return end;
    }

    readonly int Again(int s, char digit)
    {
        int which = digit - '1';
        if (which < 0 || which >= level || captures[which].Length == Open) throw new ScriptUseException($"invalid capture index %{which + 1}");
        var (start, length) = captures[which];
        // A place capture has a negative length and so matches nothing here. The room left is
        // checked before slicing.
        return length >= 0 && text.Length - s >= length && text.Slice(start, length).SequenceEqual(text.Slice(s, length)) ? s + length : None;
    }

    // ---- one character

    readonly char At(int p) => p < pattern.Length ? (char)pattern[p] : '\0';

    /// <summary>
    /// Answers the index behind one item, without its mark: 2 for `%d+`, 5 for `[^]x]`. The first
    /// byte of a set is consumed before `]` is looked for, so it can be a `]` itself.
    /// </summary>
    readonly int EndOfClass(int p)
    {
        byte first = pattern[p++];
        if (first == '%') return p < pattern.Length ? p + 1 : throw new ScriptUseException("malformed pattern (ends with '%')");
        if (first != '[') return p;
        if (At(p) == '^') p++;
        do
        {
            if (p >= pattern.Length) throw new ScriptUseException("malformed pattern (missing ']')");
            if (pattern[p++] == '%') p++;
        }
        while (At(p) != ']');
        return p + 1;
    }

    readonly bool Fits(int s, int p, int next) => s < text.Length && pattern[p] switch
    {
        (byte)'.' => true,
        (byte)'%' => IsOfClass(text[s], pattern[p + 1]),
        (byte)'[' => IsInSet(text[s], p, next - 1),
        var one => one == text[s],
    };

    /// `last` is the place of the closing bracket.
    readonly bool IsInSet(int c, int p, int last)
    {
        bool found = true;
        if (pattern[p + 1] == '^') (found, p) = (false, p + 1);
        while (++p < last)
            if (pattern[p] == '%')
            {
                if (IsOfClass(c, pattern[++p])) return found;
            }
            else if (pattern[p + 1] == '-' && p + 2 < last)
            {
                p += 2;
                if (pattern[p - 2] <= c && c <= pattern[p]) return found;
            }
            else if (pattern[p] == c) return found;
        return !found;
    }

    static bool IsOfClass(int c, byte name)
    {
        char one = (char)c;
        bool isIn;
        // Setting bit 32 makes a capital small, and a capital turns the answer round at the end.
        // The tests are ASCII only: byte 200 is not in `%a` but is in `%A`.
        switch (name | 32)
        {
            case 'a': isIn = char.IsAsciiLetter(one); break;
            case 'c': isIn = c is < 32 or 127; break;
            case 'd': isIn = char.IsAsciiDigit(one); break;
            case 'g': isIn = c is > 32 and < 127; break;
            case 'l': isIn = char.IsAsciiLetterLower(one); break;
            case 'p': isIn = c is > 32 and < 127 && !char.IsAsciiLetterOrDigit(one); break;
            case 's': isIn = c is 32 or >= 9 and <= 13; break;
            case 'u': isIn = char.IsAsciiLetterUpper(one); break;
            case 'w': isIn = char.IsAsciiLetterOrDigit(one); break;
            case 'x': isIn = char.IsAsciiHexDigit(one); break;
            default: return name == c;
        }
        return char.IsAsciiLetterUpper((char)name) ? !isIn : isIn;
    }
}
