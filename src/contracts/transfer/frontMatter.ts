/**
 * YAML properties at the beginning of a file from another program. Anything less strict could be text between rules. Each
 * line must match one alternative only, or an unclosed block of thirty lines would take minutes.
 */
export const frontMatter =
  /^---\r?\n[\w-]+:(?: .*)?\r?\n(?:(?!---)(?:\w[\w-]*:(?: .*)?|[ \t#-].*)\r?\n)*---[ \t]*(?:\r?\n|$)/
