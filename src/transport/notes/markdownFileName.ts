import { noteDisplayTitle } from './noteDisplayTitle.ts'

export const markdownFileName = (...note: Parameters<typeof noteDisplayTitle>) =>
  `${noteDisplayTitle(...note)}.md`
