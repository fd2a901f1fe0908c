import { procedure, router } from '../rpc.ts'

export const featureFlagRouter = router({
  /** The import reads archives of Markdown. Every other feature is as the client has it by itself. */
  resolved: procedure.query(() => ({
    values: {
      'import.quenzo': true,
      'import.obsidian': true,
      'import.generic-markdown': true,
      'import.notion': true,
      'import.joplin': true,
    },
  })),
})
