/** The JSON value of a text, or the text itself. Its type is that of whoever stored it. */
export function safeParse(text: string) {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
