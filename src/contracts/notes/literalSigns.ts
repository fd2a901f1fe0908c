/**
 * Windows paths, and asterisks as in "2*pi*r". In plain text, Markdown would drop their signs: "me\.ssh" would become "me.ssh".
 */
export const literalSigns = /(?<![\w\\:])(?:[a-z]:\\|\\\\)(?!\\)[^\s\0"*?<>|`]+|(?<=[a-z\d])\*(?=[a-z\d])/gi

export const escapeLiteral = (signs: string): string => signs.replace(/[\\*]/g, '\\$&')
