import type { Definition } from 'mdast'

/** What reading a piece of a note needs to know of the rest. */
export interface ReadContext {
  markdown: string
  /** Where the links and pictures lead that name their target elsewhere, by that name. */
  definitions: Map<string, Definition>
  /** Leaves every tag as the text that it is. */
  withoutElements: boolean
}
