/*
 * Builds conditions as trees: leaves give a value, and the other classes combine the results of
 * one or two operands. The constructors add the operands as children, and IsTrue reads them back
 * by index through Operand.
 */
namespace Quorvel;

/// <summary>A condition that must be met for an action to run.</summary>
public abstract class TBTPrecondition(int maxChildCount) : TBTTreeNode(maxChildCount)
{
    public abstract bool IsTrue(TBTWorkingData wData);

    /// <summary>
    /// Throws if there is no child at the index. The unary constructor fills index 0, the binary
    /// one 0 and 1.
    /// </summary>
    protected bool Operand(int index, TBTWorkingData wData) => GetChild<TBTPrecondition>(index)!.IsTrue(wData);
}

public abstract class TBTPreconditionLeaf() : TBTPrecondition(0);

public abstract class TBTPreconditionUnary : TBTPrecondition
{
    protected TBTPreconditionUnary(TBTPrecondition lhs) : base(1) => AddChild(lhs);
}

public abstract class TBTPreconditionBinary : TBTPrecondition
{
    protected TBTPreconditionBinary(TBTPrecondition lhs, TBTPrecondition rhs) : base(2) => AddChild(lhs).AddChild(rhs);
}

public class TBTPreconditionTRUE : TBTPreconditionLeaf
{
    public override bool IsTrue(TBTWorkingData wData) => true;
}

public class TBTPreconditionFALSE : TBTPreconditionLeaf
{
    public override bool IsTrue(TBTWorkingData wData) => false;
}

public class TBTPreconditionNOT(TBTPrecondition lhs) : TBTPreconditionUnary(lhs)
{
    public override bool IsTrue(TBTWorkingData wData) => !Operand(0, wData);
}

public class TBTPreconditionAND(TBTPrecondition lhs, TBTPrecondition rhs) : TBTPreconditionBinary(lhs, rhs)
{
    /// <summary>
    /// Operand 1 is not evaluated if operand 0 is false.
    /// </summary>
    public override bool IsTrue(TBTWorkingData wData) => Operand(0, wData) && Operand(1, wData);
}

public class TBTPreconditionOR(TBTPrecondition lhs, TBTPrecondition rhs) : TBTPreconditionBinary(lhs, rhs)
{
    /// <summary>
    /// Operand 1 is not evaluated if operand 0 is true.
    /// </summary>
    public override bool IsTrue(TBTWorkingData wData) => Operand(0, wData) || Operand(1, wData);
}

public class TBTPreconditionXOR(TBTPrecondition lhs, TBTPrecondition rhs) : TBTPreconditionBinary(lhs, rhs)
{
    /// <summary>
    /// Evaluates both operands, since neither alone decides the result.
    /// </summary>
    public override bool IsTrue(TBTWorkingData wData) => Operand(0, wData) ^ Operand(1, wData);
}
