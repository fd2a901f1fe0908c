const heading = /^(#{0,5})$/

/** The level of the heading that a tag field becomes at the next blank: its own "#" counts, and those typed into it. */
export function headingLevel(typed: string): number | undefined {
  const marks = heading.exec(typed)?.[1]
  return marks === undefined ? undefined : marks.length + 1
}

/** Some keyboards bring no key for the blank: it arrives as text, among the marks. */
export const headingLevelWithBlank = (typed: string): number | undefined =>
  typed.match(/\s/g)?.length === 1 ? headingLevel(typed.replace(/\s/, '')) : undefined
