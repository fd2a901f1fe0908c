import { gfm } from 'micromark-extension-gfm'
import type { MathPlugins } from '../math/loadMathPlugins.ts'
import { elementTags } from '../text/elementTags.ts'

const everyNote = [gfm(), elementTags()]

/** What a note may hold besides common Markdown. */
export const noteSyntax = (math?: MathPlugins) => (math ? [...everyNote, math.syntax] : everyNote)
