import { Component, type ReactNode } from 'react'
import { translations } from '../texts/translations.ts'
import { feedCacheStorage } from '../transport/notes/homeFeedStorage.ts'

interface ErrorBoundaryProps {
  children: ReactNode
}

/** Catches render errors of the whole application. In English if the translations are what failed. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch(error: unknown) {
    console.error('[ui] render error captured by ErrorBoundary:', error)
    // A damaged list would fail again at each visit.
    feedCacheStorage.clear().catch(() => {})
  }

  override render() {
    if (!this.state.failed) return this.props.children
    return (
      <div
        role="alert"
        className="flex min-h-dvh flex-col items-center justify-center gap-3 bg-background p-6 text-center text-foreground"
      >
        <h1 className="font-semibold text-xl">{translations.t('page-failed', 'Something went wrong')}</h1>
        <p className="max-w-80 text-muted text-sm">
          {translations.t(
            'page-failed-description',
            'The page hit an unexpected error. Reloading usually fixes it — your notes are safe.',
          )}
        </p>
        <button
          type="button"
          className="mt-2 min-h-10 rounded-full bg-primary px-6 font-medium text-primary-foreground text-sm hover:brightness-95"
          onClick={() => window.location.reload()}
        >
          {translations.t('reload', 'Reload')}
        </button>
      </div>
    )
  }
}
