export const parseUrl = (text: string): URL | null => {
  try {
    return new URL(text)
  } catch {
    // Not an absolute address.
    return null
  }
}
