/*
 * Checks which title is shown for an App's view when the build's locale file does or does not
 * contain the requested text.
 */
import { expect, test } from 'vitest'
import { devSnapshotSchema } from '../../../contracts/apps/development/devMessages.ts'
import { testSnapshot } from '../connection/testSnapshot.ts'
import { devViewTitle } from './buildDevView.ts'

test('a title that a build has not written is shown by its name', () => {
  const snapshot = devSnapshotSchema.parse(testSnapshot(1))
  // `constructor` exists on every ordinary object, so a plain property lookup would find a
  // function instead of reporting a missing text.
  const titles = ['title', 'unknown', 'constructor'].map((key) => devViewTitle(snapshot, key, 'en'))
  expect(titles).toEqual(['Beans', 'unknown', 'constructor'])
})
