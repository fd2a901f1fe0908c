/*
 * Looks for running developer sessions at a fixed interval and lists them as links to their
 * workspaces. The hook keeps the last list found, and the component renders it. Each link carries
 * the session's connection details in its hash, which the workspace page reads again. A failed
 * look counts as an empty list, so an App disappears from the page once its service stops
 * answering.
 */
import { useEffect, useState } from 'react'
import type { DevAppSession } from '../../../contracts/apps/development/devSession.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { discoverDevSessions, sameDevSessions } from '../connection/discoverDevSessions.ts'
import { buildPairingHash } from '../connection/pairing.ts'

/** Milliseconds. */
const interval = 1500

function useDevSessions(): readonly DevAppSession[] {
  const [sessions, setSessions] = useState<readonly DevAppSession[]>([])
  useEffect(() => {
    // A look may still be under way when the component goes away, and its result must then be
    // dropped.
    let isShown = true
    async function look() {
      const found = await discoverDevSessions()
      // Keeping the known array when nothing has changed lets React skip the update, though every
      // look creates a new array.
      if (isShown) setSessions((known) => (sameDevSessions(known, found) ? known : found))
    }
    // The interval fires for the first time after 1500 ms, so the first look is started by hand. A
    // look gives up after 750 ms, which leaves it time to end before the next one.
    void look()
    const timer = setInterval(look, interval)
    return () => {
      isShown = false
      clearInterval(timer)
    }
  }, [])
  return sessions
}

/** Lists the Apps under development that run on this machine. */
export function LocalAppDiscovery() {
  const { t } = useTranslation()
  const sessions = useDevSessions()
  const count = sessions.length
  return (
    <section className="dev-card" aria-labelledby="dev-discovery">
      <div className="dev-card-head">
        <h2 id="dev-discovery">{t('developer-workspace-title')}</h2>
        <span className="dev-chip" data-tone={count > 0 ? 'success' : undefined}>
          {t(count > 0 ? 'developer-hub-found' : 'developer-hub-not-found')}
        </span>
      </div>
      <p role="status">{count > 0 ? t('developer-hub-connected', { count }) : t('developer-hub-empty')}</p>
      {count > 0 && (
        <ul className="w-full">
          {sessions.map((session) => (
            <li key={session.sessionId}>
              <PageLink to={`/apps/developer${buildPairingHash(session)}`} className="dev-session">
                <span className="dev-dot" data-tone="success" />
                <code className="min-w-0 flex-1 truncate">{session.appId}</code>
                <span className="dev-session-open">{t('extension-dev-open-custom-view')}</span>
                <Icon icon="arrow-right" width={16} />
              </PageLink>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
