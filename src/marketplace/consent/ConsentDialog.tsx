import { useRef, useState } from 'react'
import {
  discoveryLocationFor,
  discoveryRouteFor,
  requestAppDiscovery,
} from '../../apps/discovery/appDiscoveryRequest.ts'
import { consentCapabilitiesFor } from '../../contracts/apps/consent/consentCapabilities.ts'
import type { InstallationSummary } from '../../contracts/apps/marketplace/installation.ts'
import type { MarketplaceAppDetail } from '../../contracts/apps/marketplace/marketplace.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { useConfirmUpgrade, useInstallApp } from '../installationMutations.ts'
import { useRefreshDetail } from '../marketplaceQueries.ts'
import { buildTargetConsent, carriedSelection, lacksDomain, nothingSelected } from './buildTargetConsent.ts'
import { InstallationProgress } from './InstallationProgress.tsx'
import { PermissionConsent } from './PermissionConsent.tsx'

interface ConsentDialogProps {
  detail: MarketplaceAppDetail
  mode: 'install' | 'upgrade'
  /** Required for an upgrade, which begins with its permissions. */
  installation?: InstallationSummary
  /** If true, a guide shows the user where to find the App. */
  isFirstInstall: boolean
  isOpen: boolean
  onClose: () => void
}

/** Asks for the user's consent before an App is installed or updated. Change its key to reset the selection. */
export function ConsentDialog({
  detail,
  mode,
  installation,
  isFirstInstall,
  isOpen,
  onClose,
}: ConsentDialogProps) {
  const { t } = useTranslation()
  const { manifest, releaseId, name, riskTier } = detail
  const known = mode === 'upgrade' ? installation?.permissions : undefined
  const navigate = usePageNavigate()
  const refreshDetail = useRefreshDetail()
  const [selection, setSelection] = useState(() =>
    known ? carriedSelection(manifest, known) : nothingSelected,
  )
  const install = useInstallApp()
  const upgrade = useConfirmUpgrade()
  const text = useRef<HTMLDivElement>(null)
  const isPending = install.isPending || upgrade.isPending

  const capabilities = consentCapabilitiesFor(manifest, 'web')
  const needsDomain = lacksDomain(capabilities.required, selection)

  async function confirmConsent() {
    const targetConsents = [buildTargetConsent(manifest, 'web', selection)]
    try {
      const { installationId = '' } = installation ?? {}
      if (mode === 'upgrade') await upgrade.mutateAsync({ installationId, releaseId, targetConsents })
      else await install.mutateAsync({ releaseId, targetConsents })
    } catch {
      // The mutation has already shown the message.
      return refreshDetail()
    }
    onClose()
    RootStore.Get(ToastPlugin).success(
      t(mode === 'upgrade' ? 'marketplace-updated' : 'marketplace-installed'),
    )
    if (!isFirstInstall) return
    const location = discoveryLocationFor(manifest)
    await navigate(discoveryRouteFor(location))
    // Wait for the page that the guide points at.
    setTimeout(() => requestAppDiscovery({ appName: name, location }))
  }

  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={(next) => !next && !isPending && onClose()}
      hideCloseButton={isPending}
      size="lg"
      // Focusing the first checkbox would scroll past the permissions above it.
      initialFocus={text}
    >
      <PanelHeader>
        {t(mode === 'upgrade' ? 'marketplace-review-upgrade' : 'marketplace-review-install')}
      </PanelHeader>
      <PanelBody ref={text} tabIndex={-1} className="consent-body">
        <PermissionConsent
          appName={name}
          riskTier={riskTier}
          {...capabilities}
          networkDomains={manifest.network.domains}
          known={known}
          selectedOptional={selection.optionalCapabilities}
          selectedDomains={selection.networkDomains}
          onChange={setSelection}
        />
      </PanelBody>
      {/* Outside the scrolling body, so that it is always visible. */}
      <div className="consent-notices">
        {needsDomain && (
          <p role="alert" className="consent-warning">
            {t('marketplace-network-required')}
          </p>
        )}
        {isPending && (
          <InstallationProgress
            label={t(
              mode === 'upgrade' ? 'marketplace-progress-updating' : 'marketplace-progress-installing',
            )}
          />
        )}
      </div>
      <PanelFooter>
        <Button disabled={isPending} onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          isLoading={isPending}
          disabled={needsDomain}
          onClick={() => void confirmConsent()}
        >
          {t('marketplace-confirm')}
        </Button>
      </PanelFooter>
    </BackAwareModal>
  )
}
