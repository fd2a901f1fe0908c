import { procedure, router } from '../rpc.ts'

export const featureFlagRouter = router({
  /** Enables the supported import formats. All other flags keep the client's defaults. */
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
