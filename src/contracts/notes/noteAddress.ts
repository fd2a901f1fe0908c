/**
 * A link to a note in Markdown or HTML, with the site and the id as groups. Other programs would take what follows the id for
 * the name of a file.
 */
export const noteAddress =
  /(?<=\](?:\(|: ?)<?|\shref=")(https?:\/\/[^\s()<>"'/]+)?\/detail\/?\?id=([\w-]+)(?=[\s)>"]|$)/g
