/** What a reader gives, or the field that it fails at; for a failure without one, its message. */
export const outcome = (read: () => unknown): unknown => {
  try {
    return read()
  } catch (failure) {
    const { field, message } = failure as { field?: string; message: string }
    return field ?? message
  }
}
