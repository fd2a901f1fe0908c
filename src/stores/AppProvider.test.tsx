import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AppProvider } from './AppProvider.tsx'
import { RootStore } from './RootStore.ts'

class LateStore {
  sid = 'LateStore'
  provider = () => <p>Shown beside the screens</p>
}

const Screen = ({ isOpen }: { isOpen: boolean }) => (isOpen ? RootStore.Get(LateStore).sid : 'closed')

const page = (isOpen: boolean) => (
  <>
    <AppProvider />
    <Screen isOpen={isOpen} />
  </>
)

test('mounts the provider of a store that is registered during rendering', async () => {
  const logged = vi.spyOn(console, 'error')
  const { rerender } = render(page(false))
  await act(async () => rerender(page(true)))
  expect(screen.getByText('Shown beside the screens')).toBeTruthy()
  expect(logged).not.toHaveBeenCalled()
})
