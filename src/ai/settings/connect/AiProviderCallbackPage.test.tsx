import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { deviceStorage } from '../../../platform/deviceStorage.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { AiProviderCallbackPage } from './AiProviderCallbackPage.tsx'
import { providerOAuthComplete, writeProviderOAuthState } from './providerOAuth.ts'

test('a connection that breaks while a provider is connected is no failure, and the settings learn of it', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  writeProviderOAuthState(deviceStorage, 'v'.repeat(43))
  window.history.replaceState(null, '', '/ai-provider-callback?code=once')
  const opener = { closed: false, postMessage: vi.fn() }
  vi.stubGlobal('opener', opener)
  fakeProcedures({})
  render(<AiProviderCallbackPage />, { wrapper: MemoryRouter })
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalled())
  screen.getByRole('heading', { name: 'ai-oauth-connecting' })
  fakeProcedures({ 'aiKey.completeOAuth': () => null })
  await screen.findByRole('heading', { name: 'ai-oauth-connected' })
  expect(opener.postMessage).toHaveBeenCalledWith(providerOAuthComplete, window.location.origin)
})
