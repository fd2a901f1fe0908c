/** Characters of scripts without spaces between words: Chinese, and the Japanese syllables. */
export const singleCharacters = /[\u3040-\u30FF\u3400-\u9FFF]/g
