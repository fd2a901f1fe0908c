import { findSearchProvider, type SearchProviderId } from '../../../contracts/ai/webSearch.ts'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { ProviderIcon } from '../../models/ProviderIcon.tsx'

export const SearchProviderIcon = ({ provider }: { provider: SearchProviderId }) =>
  provider === 'brave' ? (
    <Icon icon="logos:brave" width={20} />
  ) : (
    <ProviderIcon provider={provider} fallbackLabel={findSearchProvider(provider)?.name} />
  )
