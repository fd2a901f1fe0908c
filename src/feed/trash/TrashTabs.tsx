import { useLocation } from 'react-router'
import { FilledTrashTabs } from '../../screens/panels.ts'
import { type TrashTab, trashTabOf } from '../../stores/frame/trashTab.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const tabs: { key: TrashTab; label: string; icon: string }[] = [
  { key: 'notes', label: 'notes', icon: 'hugeicons:note' },
  { key: 'apps', label: 'app-data', icon: 'solar:widget-5-linear' },
  { key: 'resources', label: 'resources', icon: 'solar:database-linear' },
]

/** Switches between deleted notes, records of Apps, and files. The address names the tab. */
export function TrashTabs({ query }: { query: NoteListQuery }) {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const navigate = usePageNavigate()
  const current = trashTabOf(new URLSearchParams(search))

  function choose(tab: TrashTab) {
    const address = new URLSearchParams(search)
    address.delete('path')
    address.delete('tab')
    if (tab !== 'notes') address.set('tab', tab)
    void navigate(address.size > 0 ? `${pathname}?${address}` : pathname, { replace: true })
  }
  return (
    <>
      <div className="trash-tabs" role="tablist" aria-label={t('trash')}>
        {tabs.map(({ key, label, icon }) => (
          <button
            key={key}
            type="button"
            role="tab"
            aria-selected={key === current}
            onClick={() => choose(key)}
          >
            <Icon icon={icon} width={18} />
            {t(label)}
          </button>
        ))}
      </div>
      <FilledTrashTabs tabs={tabs} query={query} current={current} onChoose={choose} />
    </>
  )
}
