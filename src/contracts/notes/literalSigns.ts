/** Goes on over a blank if a backslash follows soon: most people's folders are called as in "C:\Users\Max Muster\.ssh". */
const windowsPath =
  /(?<![\w\\:.])(?:[a-z]:\\|\.{1,2}\\(?=[\w*])|\\\\(?=[^\s\0"*?<>|`]))(?!\\)(?:[^\s\0"*?<>|`]| (?=[^\n\0"*?<>|`:$\\]{1,99}\\))*/

/** As in "2*pi*r", "x**2 + y**2" and "src/*.ts". */
const asterisks =
  /(?<=[a-z\d])\*(?=[a-z\d])|(?=\*\*[a-z\d])(?<=(?<![\w*])(?:\d{1,9}|[a-z]))\*\*|(?<=[\\/]|(?<!\S))\*{1,2}(?=[/.])/

/** As in "foo/__init__.py". */
const underscores = /(?<=[/.])__\w{1,99}__|__\w{1,99}__(?=\.\w|\()/

/** Where Markdown needs none, as in "\d+\.\d" and "K7\#x". Behind "www", other programs write one to avoid a link. */
const backslashes = /(?<!\\)\\+(?=["'])|(?<=[^\s\\])(?<!www)\\+(?=[-.]\S)|(?<=[a-z\d])\\+(?=#\S)/

/** What people mean as it stands. In plain text, Markdown would drop these signs: "me\.ssh" would become "me.ssh". */
export const literalSigns = new RegExp(
  [windowsPath, asterisks, underscores, backslashes].map(({ source }) => source).join('|'),
  'gi',
)

export const escapeLiteral = (signs: string): string => signs.replace(/[\\*_]/g, '\\$&')
