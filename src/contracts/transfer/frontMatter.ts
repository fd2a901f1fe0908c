/**
 * Strict front matter, since other text can stand between rules. Each line matches one alternative only: otherwise,
 * unclosed front matter would take exponential time.
 */
export const frontMatter =
  /^---\r?\n[\w-]+:(?: .*)?\r?\n(?:(?!---)(?:\w[\w-]*:(?: .*)?|[ \t#-].*)\r?\n)*---[ \t]*(?:\r?\n|$)/
