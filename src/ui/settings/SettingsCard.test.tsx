import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { SettingsCard } from './SettingsCard.tsx'
import { SettingsSheetTitle } from './SettingsSheetTitle.ts'

test('a card whose tab has a title above it adds no second one, but keeps its switch', () => {
  render(
    <SettingsSheetTitle value="KI">
      <SettingsCard icon="tabler:sparkles" title="KI settings" control={<button type="button">On</button>}>
        The settings
      </SettingsCard>
    </SettingsSheetTitle>,
  )
  expect(screen.queryByRole('heading')).toBeNull()
  expect(screen.getByRole('button', { name: 'On' })).toBeDefined()
})
