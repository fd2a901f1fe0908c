/*
 * Provides the cards of the workspace page for permission consent, errors and the running build.
 * They only render what they are given: consent is passed up through `onConfirm`, and the
 * connection state changes elsewhere. `PermissionReview` deals with the pending build, `Inspector`
 * with the active one, so both can be visible with different permissions.
 */
import type { DevDiagnostic, DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import { formatList } from '../../../texts/formatList.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import type { DevConnectionState } from '../connection/DevConnection.ts'
import { webTargetCapabilities } from './buildDevView.ts'
import type { Activity } from './useWorkspace.ts'

/**
 * A dash stands for an empty or absent list, so that a label is not left without a value.
 */
const listOf = (names: readonly string[] = []) => formatList(names) || '—'

interface PermissionReviewProps {
  state: DevConnectionState
  onConfirm: () => void
}

/** Asks for consent to a build's additional permissions. */
export function PermissionReview({ state, onConfirm }: PermissionReviewProps) {
  const { t } = useTranslation()
  const { pending, permissionExpansion } = state
  // The page renders this component all the time, and it is the pending build that decides whether
  // the card appears.
  if (!pending) return null
  // Lists just the additions to the running build, not everything the pending one asks for. If
  // only domains were added, the capabilities show a dash.
  return (
    <section className="dev-card" data-tone="warning">
      <h2>{t('extension-dev-permission-title')}</h2>
      <p>{t('extension-dev-permission-description')}</p>
      <p>
        {t('label-and-value', {
          label: t('extension-dev-capabilities'),
          value: listOf(permissionExpansion?.capabilities),
        })}
      </p>
      <p>
        {t('label-and-value', {
          label: t('extension-dev-domains'),
          value: listOf(permissionExpansion?.domains),
        })}
      </p>
      <Button variant="primary" onClick={onConfirm}>
        {t('extension-dev-confirm')}
      </Button>
    </section>
  )
}

function describe({ file, line, code, message }: DevDiagnostic): string {
  const place = file ? `${file}${line ? `:${line}` : ''} ` : ''
  return `${place}${code}: ${message}`
}

export function Diagnostics({ diagnostics }: { diagnostics: readonly DevDiagnostic[] }) {
  const { t } = useTranslation()
  return (
    <section className="dev-card" data-tone="danger">
      <h2>{t('extension-dev-diagnostics')}</h2>
      <ul className="dev-lines">
        {diagnostics.map(describe).map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two of them may be equal
          <li key={index}>{line}</li>
        ))}
      </ul>
    </section>
  )
}

interface InspectorProps {
  snapshot: DevSnapshot
  activities: readonly Activity[]
}

/** Shows the permissions and the recent activity of the running build. */
export function Inspector({ snapshot, activities }: InspectorProps) {
  const { t } = useTranslation()
  // The capabilities are worked out for the web target, while the domains are read straight from
  // the manifest, which has one list for the whole App. `id` is the key of an activity, because
  // time, kind and detail may repeat.
  return (
    <section className="dev-card">
      <h2>{t('extension-dev-inspector')}</h2>
      <dl>
        <dt>{t('extension-dev-capabilities')}</dt>
        <dd>{listOf(webTargetCapabilities(snapshot))}</dd>
        <dt>{t('extension-dev-domains')}</dt>
        <dd>{listOf(snapshot.manifest.network.domains)}</dd>
      </dl>
      <p className="dev-note">{t('extension-dev-fixture-data')}</p>
      {activities.length === 0 ? (
        <p className="dev-note">{t('extension-dev-activity-empty')}</p>
      ) : (
        <ul className="dev-lines">
          {activities.map(({ id, time, kind, detail }) => (
            <li key={id} data-kind={kind}>
              <time>{time}</time> {kind} {detail}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
