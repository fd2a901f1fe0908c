/** Characters that draw the text around the name in another order, or break out of it. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: matches control characters on purpose
const misleading = /[<>\0-\x1f\x7f\u202a-\u202e\u2066-\u2069]/

const mostCharacters = 120

/** Returns an App's name, or throws if people could take the name for something else. */
export function checkAppDisplayName(name: string): string {
  if (!name.trim() || [...name].length > mostCharacters || misleading.test(name)) {
    throw new Error('Invalid App display name')
  }
  return name
}
