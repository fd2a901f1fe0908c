/** The language of a piece of code, as its class names it. */
export const languageOf = (className = ''): string | undefined => /language-(\w+)/.exec(className)?.[1]
