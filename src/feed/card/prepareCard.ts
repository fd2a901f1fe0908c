import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { loadedMathPlugins, mayHoldFormula } from '../markdown/math/loadMathPlugins.ts'
import { noteView } from '../markdown/noteView.tsx'
import { feedConfig } from '../view/feedConfig.ts'
import { sizeClassOf } from './cardNote.ts'

/** Reads a note's text before its card is drawn, which then takes half as long. */
export function prepareCard({ content }: LegacyNote) {
  if (sizeClassOf(content, feedConfig()) === 'article') return
  try {
    noteView(content, mayHoldFormula(content) ? loadedMathPlugins() : undefined)
  } catch {
    // The card meets the same fault, and shows the text as it was typed.
  }
}
