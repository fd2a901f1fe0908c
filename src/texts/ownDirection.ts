/** For the `dir` of a text. One without letters keeps the direction of the page: browsers would take it for English. */
export const ownDirection = (text: string) => (/\p{L}/u.test(text) ? 'auto' : undefined)
