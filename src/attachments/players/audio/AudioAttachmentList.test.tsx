import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { sleep } from '../../../platform/sleep.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { AudioAttachmentList } from './AudioAttachmentList.tsx'

test('a note without songs asks the service for none', async () => {
  const calls = fakeProcedures({ 'public.musicMetadata': () => ({}) })
  render(<AudioAttachmentList files={[]} />)
  await sleep(100)
  expect(calls).toEqual([])
})
