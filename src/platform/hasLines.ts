/** Whether a text contains another one as whole lines. */
export const hasLines = (text: string, lines: string) => `\n${text}\n`.includes(`\n${lines}\n`)
