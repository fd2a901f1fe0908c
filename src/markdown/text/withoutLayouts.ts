import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'

const layoutLine = /^[ >]*<!-- layout \{.*\} -->\n[ >]*\n/gm

/** Removes the comments about the looks of blocks, which nobody wrote, from Markdown that is shown or handed on as text. */
export const withoutLayouts = (markdown: string): string => replaceOutsideCode(markdown, layoutLine, '')
