const heading = /^(#{0,5})$/

/** The level of the heading that the next space makes of a tag input: its own "#" counts, and those typed into it. */
export function headingLevel(typed: string): number | undefined {
  const marks = heading.exec(typed)?.[1]
  return marks === undefined ? undefined : marks.length + 1
}

/** For on-screen keyboards that send no key event for the space: it arrives as text among the marks. */
export const headingLevelWithSpace = (typed: string): number | undefined =>
  typed.match(/\s/g)?.length === 1 ? headingLevel(typed.replace(/\s/, '')) : undefined
