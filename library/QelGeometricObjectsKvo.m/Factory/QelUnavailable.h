#pragma once

// Throws internal error 0x20008 with the operation's name.
[[noreturn]] void QelThrowUnavailable(const char* operation);

// The body of an operation whose implementation class does not exist yet. The arguments have no effect; they
// stand ready for the call that takes its place:
//   double QelTorus::GetUScale() const { QelUnavailable("QelTorus::GetUScale"); }
//   double QelTorus::GetUScale() const { return Impl<QelTorusKvo>().GetUScale(); }
template <class... Arguments>
[[noreturn]] void QelUnavailable(const char* operation, const Arguments&...) {
  QelThrowUnavailable(operation);
}
