/**
 * A link to a note in Markdown or HTML, with the site and the id as groups. Includes what follows the id, such as
 * "#part": it would stay behind the address that replaces the link.
 */
export const noteAddress =
  /(?<=\](?:\(|: ?)<?|\shref=")(https?:\/\/[^\s()<>"'/]+)?\/detail\/?\?id=([\w-]+)(?:[?&#][^\s)>"]*)?(?=[\s)>"]|$)/g
