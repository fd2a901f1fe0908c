import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { database, signUp } = startCallers()

test('a place for comments can be full, but not by those of one person, unless it is the author', async () => {
  const [ann, bea, cid] = [await signUp('ann'), await signUp('bea'), await signUp('cid')]
  const wish = { title: 'Longest notes', description: 'Sort them by length', category: 'AI' } as const
  const { id: featureRequestId } = await ann.featureRequest.create(wish)
  const comment = { featureRequestId, body: 'Yes' }
  const lengthenAll = (length: number) =>
    database
      .updateTable('featureComment')
      .set({ body: 'x'.repeat(length) })
      .execute()

  for (let count = 0; count < 200; count++) {
    await ann.featureRequest.comments.create(comment)
    await cid.featureRequest.comments.create(comment)
  }
  await ann.featureRequest.comments.create(comment)
  await expect(cid.featureRequest.comments.create(comment)).rejects.toThrow('Delete some of your comments')
  await database.deleteFrom('featureComment').execute()

  await cid.featureRequest.comments.create(comment)
  await lengthenAll(2_000_000)
  await expect(cid.featureRequest.comments.create(comment)).rejects.toThrow('Delete some of your comments')
  expect(await bea.featureRequest.comments.create(comment)).toMatchObject({ body: 'Yes', canDelete: true })
  await lengthenAll(2_500_000)
  await expect(ann.featureRequest.comments.create(comment)).rejects.toThrow('too many comments')
})
