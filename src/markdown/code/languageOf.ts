/** The language of a code block, from a class name such as "language-js" or "language-c++". */
export const languageOf = (className = ''): string | undefined =>
  /\blanguage-([\w-]+(?:\+\+|#)?)/.exec(className)?.[1]
