/** YAML properties at the beginning of a file from another program. Anything less strict could be text between rules. */
export const frontMatter =
  /^---\r?\n[\w-]+:(?: .*)?\r?\n(?:(?!---)(?:[\w-]+:(?: .*)?|[ \t#-].*)\r?\n)*---[ \t]*(?:\r?\n|$)/
