import './connections.css'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { AiOverview } from '../../../contracts/ai/models.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { usePageStep } from '../../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { useReducedMotionSnapshot } from '../../../ui/useReducedMotionSnapshot.ts'
import { BuiltInConnection } from './BuiltInConnection.tsx'
import { ConnectionCard } from './ConnectionCard.tsx'

interface ProviderConnectionListProps {
  overview: AiOverview
  /** Whether the form for a new provider is open. */
  isAdding: boolean
  /** Toggles the form. */
  onAdd: () => void
  /** The form. */
  children: ReactNode
}

const formId = 'ai-add-provider'

/** The list of connected providers. Without any, it is the form alone. */
export function ProviderConnectionList({ overview, isAdding, onAdd, children }: ProviderConnectionListProps) {
  const { t } = useTranslation()
  const [expandedId, expand] = useState<string>()
  const isStill = useReducedMotionSnapshot()
  const list = useRef<HTMLElement>(null)
  const isEmpty = overview.connections.length === 0
  usePageStep(expandedId !== undefined, () => expand(undefined))

  const showForm = useEffectEvent(() => {
    if (!isEmpty) list.current?.scrollIntoView({ behavior: isStill ? 'instant' : 'smooth' })
  })
  useEffect(() => {
    if (isAdding) showForm()
  }, [isAdding])

  return (
    <section ref={list} className="ai-connections">
      {!isEmpty && (
        <>
          <div className="ai-settings-head">
            <h2>{t('ai-provider-connections')}</h2>
            <Button
              size="sm"
              aria-expanded={isAdding}
              aria-controls={formId}
              startContent={<Icon icon="tabler:plus" width={16} />}
              onClick={onAdd}
            >
              {t('add-provider')}
            </Button>
          </div>
          <p className="settings-lead">{t('ai-provider-connections-description')}</p>
        </>
      )}
      <div id={formId} hidden={!isAdding}>
        {isAdding && children}
      </div>
      {overview.connections.map((connection) =>
        connection.isBuiltIn ? (
          <BuiltInConnection key={connection.id} {...connection} />
        ) : (
          <ConnectionCard
            key={connection.id}
            connection={connection}
            isExpanded={connection.id === expandedId}
            onExpand={(isOpen) => expand(isOpen ? connection.id : undefined)}
          />
        ),
      )}
    </section>
  )
}
