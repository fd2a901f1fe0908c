/** Stands for the note in a request, and in these lines for one that goes ahead of the request anyway. */
const [placeholder, noteAhead] = ['{editor}', '<Document>\n{editor}\n</Document>\n']

/** Whether a request is about the whole note, and not only about a place in it. */
export const asksAboutNote = (request: string): boolean =>
  request.replaceAll(noteAhead, '').includes(placeholder)

export const withoutPlaceholder = (request: string): string =>
  request.replaceAll(noteAhead, '').replaceAll(placeholder, 'the document')
