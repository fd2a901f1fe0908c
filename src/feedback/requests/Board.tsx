import '../../ui/controls/fields/choices.css'
import './board.css'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AllRequests } from './AllRequests.tsx'
import type { BoardState } from './boardState.ts'
import { FeatureRequestDetail } from './FeatureRequestDetail.tsx'
import { FeatureRequestSubmitForm } from './FeatureRequestSubmitForm.tsx'
import { useFeatureRequestViewer } from './featureRequestQueries.ts'
import { Roadmap } from './Roadmap.tsx'

interface BoardProps {
  state: BoardState
  onChange: (changes: Partial<BoardState>) => void
}

const tabs = [
  { key: 'all', label: 'feature-request-all' },
  { key: 'roadmap', label: 'feature-request-roadmap' },
] as const

/** Feature requests as a list with votes, and as a roadmap. */
export function Board({ state: { tab, view, filters }, onChange }: BoardProps) {
  const { t } = useTranslation()
  const { data: viewer } = useFeatureRequestViewer()
  const voteWeight = viewer?.voteWeight ?? 1
  const open = (id: string) => onChange({ view: { id } })
  const showList = () => onChange({ view: 'list' })

  if (view === 'submit') {
    return <FeatureRequestSubmitForm onBack={showList} onCreated={open} />
  }
  if (view !== 'list') {
    return (
      <FeatureRequestDetail
        id={view.id}
        isAdmin={viewer?.isAdmin ?? false}
        voteWeight={voteWeight}
        onBack={showList}
      />
    )
  }
  return (
    <>
      <PanelHeader>{t('feature-request-heading')}</PanelHeader>
      <p className="board-lead">{t('feature-request-subtitle')}</p>
      <div className="board-bar">
        <div className="choices-row text-sm" role="tablist" aria-label={t('feature-request-heading')}>
          {tabs.map(({ key, label }) => (
            <button
              key={key}
              type="button"
              role="tab"
              className="choice px-3"
              aria-selected={key === tab}
              data-checked={key === tab || undefined}
              onClick={() => onChange({ tab: key })}
            >
              {t(label)}
            </button>
          ))}
        </div>
        <Button
          variant="primary"
          startContent={<Icon icon="tabler:plus" width={18} />}
          onClick={() => onChange({ view: 'submit' })}
        >
          {t('feature-request-submit')}
        </Button>
      </div>
      {tab === 'all' ? (
        <AllRequests
          filters={filters}
          onFilters={(changed) => onChange({ filters: changed })}
          voteWeight={voteWeight}
          onOpen={open}
        />
      ) : (
        <Roadmap voteWeight={voteWeight} onOpen={open} />
      )}
    </>
  )
}
