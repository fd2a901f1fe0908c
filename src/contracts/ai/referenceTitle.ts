const longest = 200

/** What a question keeps of a note's title. A note without one is named after its whole first paragraph. */
export const referenceTitle = (title: string): string => [...title].slice(0, longest).join('')
