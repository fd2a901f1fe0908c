import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { userSettings } from '../../stores/user/userSettings.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { CardThresholds } from './CardThresholds.tsx'

test('a length that is being typed does not take back the other one, which another window has changed', async () => {
  const settings = { textCollapseLength: 300, articleLengthThreshold: 1000 }
  const calls = fakeProcedures({
    'config.set': ({ key, value }: { key: string; value: number }) => ({ [key]: value }),
  })
  userSettings.setValue(settings)
  render(<CardThresholds />)
  const [collapse, article] = screen.getAllByRole('spinbutton')
  if (!collapse) throw new Error('No field')
  fireEvent.change(collapse, { target: { value: '500' } })
  userSettings.setValue({ ...settings, articleLengthThreshold: 1500 })
  await vi.waitFor(() => expect(article).toHaveProperty('value', '1500'))
  fireEvent.keyDown(collapse, { key: 'Enter' })
  await vi.waitFor(() =>
    expect(calls).toMatchObject([['config.set', { key: 'textCollapseLength', value: 500 }]]),
  )
})
