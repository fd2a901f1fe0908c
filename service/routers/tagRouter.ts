import { sql } from 'kysely'
import { tagInputs } from '../../src/contracts/tags/tagInputs.ts'
import { suggestEmoji } from '../ai/suggestEmoji.ts'
import { isOwn, listed } from '../database/listed.ts'
import { procedure, router } from '../rpc.ts'
import { deleteTag } from '../tags/deleteTag.ts'
import { noSuchTag } from '../tags/ownTags.ts'
import { renameTag } from '../tags/renameTag.ts'
import { readTagTree } from '../tags/tagTree.ts'

export const tagRouter = router({
  tree: procedure.query(({ ctx }) => readTagTree(ctx.database, ctx.userId)),

  rename: procedure
    .input(tagInputs.rename)
    .mutation(({ ctx, input }) => renameTag(ctx.database, ctx.userId, input.id, input.newName)),

  // It would use up the disk's reserve: each note gets a new version.
  delete: procedure
    .input(tagInputs.delete)
    .mutation(({ ctx, input }) => deleteTag(ctx.database, ctx.userId, input.id)),

  setIcon: procedure.input(tagInputs.setIcon).mutation(async ({ ctx, input }) => {
    const { numUpdatedRows } = await ctx.database
      .updateTable('tag')
      .set({ icon: input.icon })
      .where('ownerId', '=', ctx.userId)
      .where('id', '=', input.id)
      .executeTakeFirstOrThrow()
    if (numUpdatedRows === 0n) throw noSuchTag()
  }),

  suggestEmoji: procedure
    .input(tagInputs.suggestEmoji)
    .mutation(({ ctx, input }) => suggestEmoji(ctx, input.name, input.modelId)),

  // Tags without a manual position have 0 and are sorted by name, after the others.
  reorder: procedure.input(tagInputs.reorder).mutation(async ({ ctx, input }) => {
    await ctx.database
      .updateTable('tag')
      .from(listed(input.ids))
      .set({ sortOrder: sql`listed.key - ${input.ids.length}` })
      .whereRef('tag.id', '=', 'listed.value')
      .where(isOwn(ctx.userId))
      .execute()
  }),
})
