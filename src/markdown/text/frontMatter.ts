/** Properties of a document, as other programs put them before its text. Anything freer is text between two lines. */
export const frontMatter =
  /^---\n[\w-]+:(?: .*)?\n(?:(?!---)(?:[\w-]+:(?: .*)?|[ \t#-].*)\n)*---[ \t]*(?:\n|$)/
