/*
 * Builds, for a member of a C# class, an expression tree that takes the arguments off the Lua
 * stack, uses the member and pushes the outcome. Each factory hands its tree to a ScriptCall as a
 * lambda, so reflection and building wait until the first call or Bind. Read and Push choose the
 * function for a value by its declared type while the tree is built. An instance lies at 1, and
 * the tree ends with the number of results, which the accessor returns.
 */
using System.Collections;
using System.Linq.Expressions;
using System.Reflection;
using static System.Linq.Expressions.Expression;

namespace Engine;

/// Writes the accessors: for a member of a C# class, the code that fetches arguments from Lua, uses the member and
/// pushes what comes out.
static class ScriptBinder
{
    /// <summary>
    /// Methods are looked up by name alone, so one that is named here must have no overload, or
    /// GetMethod throws AmbiguousMatchException.
    /// </summary>
    const BindingFlags Inner = BindingFlags.Instance | BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public;

    /// <summary>
    /// Trees know a parameter by its node and not by its name, so bodies and lambdas must share
    /// these two instances.
    /// </summary>
    static readonly ParameterExpression environment = Parameter(typeof(LuaEnvironment), "environment");
    static readonly ParameterExpression L = Parameter(typeof(nint), "L");

    public static ScriptCall Getter(MemberInfo member, string name) => new(name, () =>
    {
        bool isStatic = IsStatic(member);
        Expression? self = isStatic ? null : Self(member.DeclaringType!);
        // Finished hands back a plain Task, which has no Result, so the checked task is cast back
        // to its Task<T>.
        if (member.Name == nameof(Task<int>.Result) && typeof(Task).IsAssignableFrom(member.DeclaringType))
            self = Convert(Call(typeof(ScriptBinder).GetMethod(nameof(Finished), Inner)!, self!), member.DeclaringType!);
        return Accessor(Push(MakeMemberAccess(self, member), member.IsDefined(typeof(ExactAttribute))), Constant(1));
    });

    /// Waiting here for what needs the main thread would never end.
    static Task Finished(Task task) => task.IsCompleted ? task : throw new ScriptUseException("the task goes on: yield it first");

    /// The value lies at 3, behind the object or class table and the member's name.
    public static ScriptCall Setter(MemberInfo member, string name) => new(name, () =>
    {
        var type = member is FieldInfo f ? f.FieldType : ((PropertyInfo)member).PropertyType;
        if (IsStatic(member)) return Accessor(Assign(MakeMemberAccess(null, member), Read(type, 3)), Constant(0));
        var owner = member.DeclaringType!;
        if (!owner.IsValueType) return Accessor(Assign(MakeMemberAccess(Self(owner), member), Read(type, 3)), Constant(0));
        // A struct comes as a copy, so a member set on it directly would be lost. For `v.X = 5`
        // the copy goes into self, X changes there, and WriteBack stores the whole struct again.
        var self = Variable(owner);
        return Accessor([self], Assign(self, Self(owner)), Assign(MakeMemberAccess(self, member), Read(type, 3)), WriteBack(self), Constant(0));
    });

    /// `first` is where the arguments begin: behind the object, or behind the class table of a constructor.
    public static ScriptCall Method(MethodBase method, string name, int first) => new(name, () =>
    {
        List<ParameterExpression> variables = [];
        List<Expression> steps = [], arguments = [];
        List<ParameterExpression> outs = [];
        ParameterExpression? self = null;
        Expression? target = null;
        if (method is { IsStatic: false, IsConstructor: false })
        {
            target = Self(method.DeclaringType!);
            if (method.DeclaringType!.IsValueType)
            {
                variables.Add(self = Variable(method.DeclaringType));
                steps.Add(Assign(self, target));
                target = self;
            }
        }
        // The stack position of the next argument; an out parameter takes none. With first = 2,
        // `int M(int a, out int b, ref int c)` reads a at 2 and c at 3, and gives three results.
        int index = first;
        foreach (var p in method.GetParameters())
        {
            var type = p.ParameterType;
            // Ref and out parameters need a variable that the call can write to. An `in` parameter
            // brings nothing back, so it is read like a plain value below.
            if (type.IsByRef && !p.IsIn)
            {
                var variable = Variable(type.GetElementType()!);
                variables.Add(variable);
                outs.Add(variable);
                arguments.Add(variable);
                if (!p.IsOut) steps.Add(Assign(variable, Read(variable.Type, index++)));
                continue;
            }
            if (type.IsByRef) type = type.GetElementType()!;
            var read = p.IsDefined(typeof(ParamArrayAttribute))
                ? Inside(nameof(LuaEnvironment.ReadRest), type.GetElementType()!, L, Constant(index))
                : p.IsOptional ? Condition(Inside(nameof(LuaEnvironment.Given), null, L, Constant(index)), Read(type, index), DefaultOf(p, type))
                : Read(type, index);
            // The check wraps the read, so it runs before the method does. UserPathAttribute
            // derives from OwnPathAttribute and passes the first test too, hence the second one.
            // What is no single string goes to CheckAll, so such a parameter must accept an
            // IEnumerable<string>.
            arguments.Add(p.IsDefined(typeof(OwnPathAttribute)) ? Call(typeof(OwnPaths).GetMethod(
                p.IsDefined(typeof(UserPathAttribute)) ? nameof(OwnPaths.CheckUser) : type == typeof(string) ? nameof(OwnPaths.Check) : nameof(OwnPaths.CheckAll))!, read) : read);
            index++;
        }

        Expression call = method is ConstructorInfo constructor ? New(constructor, arguments) : Call(target, (MethodInfo)method, arguments);
        // Scripts receive the results in the order of the pushes: the return value, then the ref
        // and out values in parameter order. A void method yields only the latter.
        int results = outs.Count;
        if (call.Type == typeof(void)) steps.Add(call);
        else if (outs.Count == 0 && self is null) { steps.Add(Push(call, IsExact(method))); results++; }
        else
        {
            var result = Variable(call.Type);
            variables.Add(result);
            steps.Add(Assign(result, call));
            steps.Add(Push(result, IsExact(method)));
            results++;
        }
        // Must follow the call, or the struct would go back unchanged. It runs between pushes, so
        // WriteBack must leave the stack's height as it was for the count of results to hold.
        if (self != null && !IsReadOnly(method)) steps.Add(WriteBack(self));
        steps.AddRange(outs.Select(o => Push(o, false)));
        steps.Add(Constant(results));
        return Accessor([.. variables], [.. steps]);
    });

    /// `object[key]`, with the key at 2; outside a list or map it is nil.
    public static ScriptCall IndexGetter(Type owner, PropertyInfo? indexer, string name) => new(name, () =>
    {
        if (indexer is null)
        {
            var list = Variable(owner);
            var at = Variable(typeof(int));
            // Compared as uint, a negative index becomes huge, -1 for instance 4294967295, so one
            // test catches both ends. With a length of 3, indexes 0 to 2 give an element, 3 and -1
            // give nil.
            return Accessor([list, at], Assign(list, Self(owner)), Assign(at, Read(typeof(int), 2)),
                IfThenElse(LessThan(Convert(at, typeof(uint)), Convert(ArrayLength(list), typeof(uint))), Push(ArrayIndex(list, at), false), Push(Constant(null), false)),
                Constant(1));
        }
        var key = Variable(indexer.GetIndexParameters()[0].ParameterType);
        var self = Variable(owner);
        Expression get = Push(Property(self, indexer, key), false);
        // The indexer of a Dictionary throws for a missing key, so TryGetValue is preferred where
        // its key type fits. Otherwise an int key is tested against Count, as with arrays. With
        // neither, the indexer is called directly and its exceptions come out.
        if (owner.GetMethod("TryGetValue") is { } tryGet && tryGet.GetParameters() is [{ } k, { IsOut: true } v] && k.ParameterType == key.Type)
        {
            var value = Variable(v.ParameterType.GetElementType()!);
            get = Block([value], IfThenElse(Call(self, tryGet, key, value), Push(value, false), Push(Constant(null), false)));
        }
        else if (Counted(owner) is { } count && key.Type == typeof(int))
            get = IfThenElse(LessThan(Convert(key, typeof(uint)), Convert(Property(Convert(self, count.DeclaringType!), count), typeof(uint))), get, Push(Constant(null), false));
        return Accessor([self, key], Assign(self, Self(owner)), Assign(key, Read(key.Type, 2)), get, Constant(1));
    });

    /// <summary>
    /// The key lies at 2, the value at 3. The collection itself judges the key: an array or List
    /// throws for an index outside of it, a Dictionary adds a missing key.
    /// </summary>
    public static ScriptCall IndexSetter(Type owner, PropertyInfo? indexer, string name) => new(name, () =>
    {
        if (indexer is null) return Accessor(Assign(ArrayAccess(Self(owner), Read(typeof(int), 2)), Read(owner.GetElementType()!, 3)), Constant(0));
        var key = indexer.GetIndexParameters()[0].ParameterType;
        if (!owner.IsValueType) return Accessor(Assign(Property(Self(owner), indexer, Read(key, 2)), Read(indexer.PropertyType, 3)), Constant(0));
        var self = Variable(owner);
        return Accessor([self], Assign(self, Self(owner)), Assign(Property(self, indexer, Read(key, 2)), Read(indexer.PropertyType, 3)), WriteBack(self), Constant(0));
    });

    /// `add_X` and `remove_X` for fields and properties that hold a delegate, as events have them.
    public static ScriptCall Combiner(MemberInfo member, bool adds, string name) => new(name, () =>
    {
        var target = IsStatic(member) ? null : Self(member.DeclaringType!);
        var place = MakeMemberAccess(target, member);
        // Both functions return a delegate instead of changing one, so the result is assigned
        // back. They accept null, and Remove gives null once the last handler is gone.
        var combine = typeof(Delegate).GetMethod(adds ? nameof(Delegate.Combine) : nameof(Delegate.Remove), [typeof(Delegate), typeof(Delegate)])!;
        return Accessor(Assign(place, Convert(Call(combine, place, Read(place.Type, target is null ? 1 : 2)), place.Type)), Constant(0));
    });

    /// <summary>
    /// Reflection lists no inherited members on an interface: IList&lt;int&gt; shows no Count, as
    /// ICollection&lt;int&gt; declares it. Searching the interfaces also finds a Count that a class
    /// implements explicitly.
    /// </summary>
    static PropertyInfo? Counted(Type owner) =>
        owner.GetProperty("Count") ?? owner.GetInterfaces().Append(typeof(ICollection)).Where(i => i.IsAssignableFrom(owner)).Select(i => i.GetProperty("Count")).FirstOrDefault(p => p != null);

    public static bool IsStatic(MemberInfo member) => member switch
    {
        FieldInfo f => f.IsStatic,
        PropertyInfo p => (p.GetMethod ?? p.SetMethod)!.IsStatic,
        MethodBase m => m.IsStatic,
        _ => true,
    };

    static bool IsExact(MethodBase method) => method is MethodInfo m && m.ReturnParameter.IsDefined(typeof(ExactAttribute), false);

    static bool IsReadOnly(MethodBase method) =>
        method.IsDefined(typeof(System.Runtime.CompilerServices.IsReadOnlyAttribute)) || method.DeclaringType!.IsDefined(typeof(System.Runtime.CompilerServices.IsReadOnlyAttribute));

    /// <summary>
    /// A block has the value of its last expression, so the last step must be the int that the
    /// accessor returns.
    /// </summary>
    static Expression<Accessor> Accessor(params Expression[] steps) => Lambda<Accessor>(Block(steps), environment, L);
    static Expression<Accessor> Accessor(ParameterExpression[] variables, params Expression[] steps) => Lambda<Accessor>(Block(variables, steps), environment, L);

    static MethodCallExpression Inside(string method, Type? of, params Expression[] arguments)
    {
        var m = typeof(LuaEnvironment).GetMethod(method, Inner)!;
        return Call(environment, of is null ? m : m.MakeGenericMethod(of), arguments);
    }

    static MethodCallExpression Self(Type type) =>
        type.IsValueType ? Inside(nameof(LuaEnvironment.ReadStruct), type, L, Constant(1))
        : Inside(typeof(EngineObject).IsAssignableFrom(type) ? nameof(LuaEnvironment.Living) : nameof(LuaEnvironment.Self), type, L);

    static Expression WriteBack(ParameterExpression self) => Inside(nameof(LuaEnvironment.WriteBack), self.Type, L, self);

    /// <summary>
    /// Reflection reports null for `Vector3 v = default`, so that case takes Default(type). The
    /// outer Convert fits the constant to the parameter, as for `int? n = 5`, where the value is a
    /// plain int.
    /// </summary>
    static Expression DefaultOf(ParameterInfo p, Type type) =>
        p.DefaultValue is { } value && value is not DBNull && value is not Missing
            ? Convert(Constant(type.IsEnum ? Enum.ToObject(type, value) : value), type)
            : Default(type);

    static Expression Read(Type type, int index)
    {
        var at = Constant(index);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Condition(Inside(nameof(LuaEnvironment.Given), null, L, at), Convert(Read(inner, index), type), Default(type));
        // Must come before the switch: for an enum GetTypeCode answers with the code of its
        // underlying type, and the plain number read for it would not fit the parameter.
        if (type.IsEnum) return Convert(Inside(nameof(LuaEnvironment.ReadEnum), null, L, at), type);
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Int32: return Inside(nameof(LuaEnvironment.ReadInt32), null, L, at);
            case TypeCode.Int64: return Inside(nameof(LuaEnvironment.ReadInt64), null, L, at);
            case TypeCode.Single: return Inside(nameof(LuaEnvironment.ReadSingle), null, L, at);
            case TypeCode.Double: return Inside(nameof(LuaEnvironment.ReadDouble), null, L, at);
            case TypeCode.Boolean: return Inside(nameof(LuaEnvironment.ReadBoolean), null, L, at);
            case TypeCode.String: return Inside(nameof(LuaEnvironment.ReadText), null, L, at);
            // The remaining simple types, such as byte, uint, decimal and DateTime, come boxed
            // from ReadAs and are unboxed by the Convert.
            case not TypeCode.Object: return Convert(Inside(nameof(LuaEnvironment.ReadAs), null, L, at, Constant(type, typeof(Type))), type);
        }
        if (type == typeof(byte[])) return Inside(nameof(LuaEnvironment.ReadBytes), null, L, at);
        if (type.IsValueType) return Inside(nameof(LuaEnvironment.ReadStruct), type, L, at);
        if (IsPlainClass(type)) return Inside(nameof(LuaEnvironment.ReadClass), type, L, at);
        return Convert(Inside(nameof(LuaEnvironment.ReadReference), null, L, at, Constant(type, typeof(Type))), type);
    }

    /// A class that Lua can only hold as an object: no text, function, table or list.
    static bool IsPlainClass(Type type) =>
        type.IsClass && type != typeof(object) && type != typeof(string) && type != typeof(Type) && !type.IsArray
        && !typeof(Delegate).IsAssignableFrom(type) && !typeof(LuaReference).IsAssignableFrom(type) && !ScriptLists.CanBuild(type);

    static Expression Push(Expression value, bool exact)
    {
        var type = value.Type;
        if (exact) return Inside(nameof(LuaEnvironment.PushObject), null, L, Convert(value, typeof(object)));
        // Enums travel as whole numbers. The conversion is unchecked, so a ulong value above
        // long.MaxValue arrives negative, the highest one as -1.
        if (type.IsEnum)
            return Push(Convert(Convert(value, Enum.GetUnderlyingType(type)), typeof(long)), false);
        if (Nullable.GetUnderlyingType(type) is { } inner) return Inside(nameof(LuaEnvironment.PushNullable), inner, L, value);
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Int64 or TypeCode.Int32: return Native(nameof(LuaNative.lua_pushinteger), Convert(value, typeof(long)));
            case TypeCode.Double or TypeCode.Single: return Native(nameof(LuaNative.lua_pushnumber), Convert(value, typeof(double)));
            case TypeCode.Boolean: return Inside(nameof(LuaEnvironment.Push), type, L, value);
            case TypeCode.String: return Inside(nameof(LuaEnvironment.PushText), null, L, value);
        }
        // Primitives such as byte and uint are no plain structs, so they are boxed for PushAny
        // below, as are structs that hold references. For classes the declared type decides: a
        // List<int> goes to PushObject, an IList<int> to PushAny.
        if (type.IsValueType && ScriptClass.Get(type).IsPlainStruct) return Inside(nameof(LuaEnvironment.PushStruct), type, L, value);
        return Inside(IsPlainClass(type) || ScriptLists.CanBuild(type) && type.IsClass && type != typeof(byte[]) ? nameof(LuaEnvironment.PushObject) : nameof(LuaEnvironment.PushAny), null,
            L, Convert(value, typeof(object)));
    }

    static MethodCallExpression Native(string function, Expression value) => Call(typeof(LuaNative).GetMethod(function)!, L, value);
}
