/** Normalizing sorts the marks of a letter in a time that grows with the square of their number. */
const tooManyMarks = /([\p{M}\uFF9E\uFF9F]{30})[\p{M}\uFF9E\uFF9F]+/gu

/** Drops marks that no letter could show. Call it before `normalize`. */
export const withFewMarks = (text: string) => text.replace(tooManyMarks, '$1')

/** Some systems send "é" as two characters, which no search would find. */
export const composed = (text: string) => withFewMarks(text).normalize()
