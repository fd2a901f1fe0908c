/**
 * Windows paths, and asterisks as in "2*pi*r". In plain text, Markdown would drop their signs: "me\.ssh" would become "me.ssh".
 * A path goes on over a blank if a backslash follows soon: most people's folders are called as in "C:\Users\Max Muster\.ssh".
 */
export const literalSigns =
  /(?<![\w\\:])(?:[a-z]:\\|\\\\(?=[^\s\0"*?<>|`]))(?!\\)(?:[^\s\0"*?<>|`]| (?=[^\n\0"*?<>|`:$\\]{1,99}\\))*|(?<=[a-z\d])\*(?=[a-z\d])/gi

export const escapeLiteral = (signs: string): string => signs.replace(/[\\*]/g, '\\$&')
