/*
 * Shows the bundled release notes in a dialog, grouped by week, with each release folding in and
 * out. It opens on openReleaseNotesEvent, which also marks the running version as seen, and closes
 * on a search hit. The groups are worked out once when the module loads, while the open state and
 * the set of expanded versions belong to the dialog. ReleaseEntry draws one release and reports
 * clicks to the dialog, which changes the set.
 */
import './releaseNotes.css'
import { useEffect, useState } from 'react'
import { onSearchHit } from '../../../transport/event.ts'
import { BackAwareModal } from '../../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelHeader } from '../../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { appVersion, markVersionSeen, openReleaseNotesEvent } from '../versions.ts'
import { groupReleasesByWeek } from './groupReleasesByWeek.ts'
import { type ProductRelease, productReleases } from './productReleases.ts'
import { useReleaseNoteTexts } from './releaseNoteTexts.ts'

const groups = groupReleasesByWeek(productReleases.releases)

/**
 * Starts the dialog with each release expanded. The set is shared as a state value, so it must not
 * be changed in place.
 */
export const allReleaseVersions: ReadonlySet<string> = new Set(
  productReleases.releases.map(({ version }) => version),
)

/** What is new in each version. Opens at `openReleaseNotes`. */
export function ReleaseNotesDialog() {
  const { language, texts } = useReleaseNoteTexts()
  const [isOpen, setOpen] = useState(false)
  const [expanded, setExpanded] = useState(allReleaseVersions)

  useEffect(() => {
    const open = () => {
      // Done on opening, so the version counts as seen wherever the event came from.
      markVersionSeen(appVersion)
      // The dialog stays mounted while closed, so releases folded during an earlier visit are
      // expanded again here.
      setExpanded(allReleaseVersions)
      setOpen(true)
    }
    window.addEventListener(openReleaseNotesEvent, open)
    return () => window.removeEventListener(openReleaseNotesEvent, open)
  }, [])

  // What onSearchHit returns becomes the cleanup of the effect.
  useEffect(() => onSearchHit(() => setOpen(false)), [])

  const toggle = (version: string) =>
    setExpanded((current) => {
      // Copied because React needs a new set to notice the change, and because the current one may
      // be the shared allReleaseVersions.
      const next = new Set(current)
      // delete returns false if the version wasn't in the set, and then it is added. With 1.2.0
      // expanded, the first click removes it and the second puts it back.
      if (!next.delete(version)) next.add(version)
      return next
    })
  // A date without a time is read as midnight UTC. Formatting in a zone west of it would show the
  // day before, hence the fixed time zone.
  const dates = new Intl.DateTimeFormat(language === 'zh' ? 'zh-CN' : 'en', {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  })

  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={setOpen}
      size="2xl"
      placement="center"
      backdrop="blur"
      className="release-notes"
      lang={language}
      dir="ltr"
    >
      <PanelHeader className="flex items-center gap-2">
        <Icon icon="tabler:history" width={20} />
        {texts.releaseNotes}
      </PanelHeader>
      <p className="release-notes-lead">{texts.description}</p>
      <PanelBody>
        {groups.map(({ date, releases }) => (
          <section key={date} className="release-week">
            <h3>
              <time dateTime={date}>{dates.format(new Date(date))}</time>
            </h3>
            {releases.map((release) => (
              <ReleaseEntry
                key={release.version}
                release={release}
                isExpanded={expanded.has(release.version)}
                onToggle={() => toggle(release.version)}
              />
            ))}
          </section>
        ))}
      </PanelBody>
    </BackAwareModal>
  )
}

/**
 * Takes the first release of the first group, so it relies on the groups being sorted newest
 * first. ReleaseEntry compares by identity, which works because the entries drawn come from the
 * same groups.
 */
const [newest] = groups[0]?.releases ?? []

interface ReleaseEntryProps {
  release: ProductRelease
  isExpanded: boolean
  onToggle: () => void
}

function ReleaseEntry({ release, isExpanded, onToggle }: ReleaseEntryProps) {
  const { language, texts } = useReleaseNoteTexts()
  // Links the button to its list: 1.2.3 gives "product-release-1-2-3".
  const panelId = `product-release-${release.version.replaceAll('.', '-')}`
  // The folded list is hidden but stays in the document, so aria-controls still points to an
  // existing element.
  return (
    <div className="release">
      <button type="button" aria-expanded={isExpanded} aria-controls={panelId} onClick={onToggle}>
        <span className="font-semibold">v{release.version}</span>
        {release === newest && <span className="release-latest">{texts.latest}</span>}
        <Icon icon="tabler:chevron-down" width={16} className="release-chevron" />
      </button>
      <ul id={panelId} hidden={!isExpanded}>
        {release.changes.map(({ id, type, title, description }) => (
          <li key={id}>
            <span className="release-type" data-type={type}>
              {texts.types[type]}
            </span>
            <div className="min-w-0">
              <p>{title[language]}</p>
              {description && <p className="text-muted text-xs">{description[language]}</p>}
            </div>
          </li>
        ))}
      </ul>
    </div>
  )
}
