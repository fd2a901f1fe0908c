import type { Descendant } from 'platejs'
import { type Alignment, alignments } from '../../contracts/notes/blockLayout.ts'

const aligned = /^(?:p|h[1-6])$/

/** The alignment of a text. Media store theirs in their tag. */
export const alignmentOf = (block?: Descendant): Alignment | undefined =>
  aligned.test(String(block?.type)) ? alignments.find((known) => known === block?.align) : undefined
