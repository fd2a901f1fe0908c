import type { ReactNode } from 'react'
import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import { ImageThumbnail } from '../../attachments/previews/ImageThumbnail.tsx'
import type { AppEntityHit } from '../../contracts/apps/appRecord.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { findFirstHit } from '../../markdown/text/findFirstHit.ts'
import { readableText } from '../../markdown/text/readableText.ts'
import { AttachmentThumb } from '../../resources/data/AttachmentThumb.tsx'
import { formatSize } from '../../texts/formatSize.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { noteTitleOrFirstLine } from './noteHits.ts'
import { type SearchResult, searchResultKey } from './searchResults.ts'

interface SearchPreviewProps {
  item: SearchResult | undefined
  query: string
  /** Notes were found by what they mean. */
  aiSearch: boolean
}

/** The current result. Wide screens only. */
export function SearchPreview({ item, query, aiSearch }: SearchPreviewProps) {
  const { t } = useTranslation()
  if (!item) return <div className="search-preview search-hint">{t('hover-result-to-preview')}</div>
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and not every browser lets keys reach that by itself
    <article key={`${searchResultKey(item)} ${query}`} className="search-preview" tabIndex={0}>
      {item.kind === 'note' && <NotePreview note={item.value} query={query} aiSearch={aiSearch} />}
      {item.kind === 'resource' && <FilePreview file={item.value} />}
      {item.kind === 'app' && <RecordPreview record={item.value} />}
    </article>
  )
}

/** Behind a hashtag, a space without width keeps the text apart. It only shows where hashtags have their own look. */
const separateHashtags = (text: string) => text.replace(/(?<=#[^\s\u200B]+)\u200B/g, ' ')

interface NotePreviewProps {
  note: Note
  query: string
  aiSearch: boolean
}

/** As plain text, from the word that was searched: in an article, it may be pages below the beginning. */
function NotePreview({ note, query, aiSearch }: NotePreviewProps) {
  const { t } = useTranslation()
  const text = readableText(separateHashtags(note.content))
  const [from, to] = findFirstHit(text, query) ?? [0, 0]
  const isShort = note.type === 'QUENZ'
  return (
    <>
      <span className="search-chip">
        <Icon icon={isShort ? 'solar:bolt-linear' : 'solar:document-text-linear'} width={14} />
        {t(isShort ? 'quenzo' : 'note')}
      </span>
      {aiSearch && (
        <span className="search-chip">
          <Icon icon="solar:stars-minimalistic-linear" width={14} />
          {t('semantic-match')}
        </span>
      )}
      <h2 dir="auto">{noteTitleOrFirstLine(note, t('untitled'))}</h2>
      <p dir="auto" className="whitespace-pre-wrap">
        {text.slice(0, from)}
        {to > from && <mark ref={scrollToHit}>{text.slice(from, to)}</mark>}
        {text.slice(to)}
      </p>
    </>
  )
}

/** `scrollIntoView` would also scroll the dialog. */
function scrollToHit(hit: HTMLElement | null) {
  const preview = hit?.closest('.search-preview')
  if (!hit || !preview) return
  const below = hit.getBoundingClientRect().top - preview.getBoundingClientRect().top
  preview.scrollTop += below - preview.clientHeight / 2
}

function RecordPreview({ record: { title, content } }: { record: AppEntityHit }) {
  const { t } = useTranslation()
  return (
    <>
      <span className="search-chip">
        <Icon icon="solar:widget-add-linear" width={14} />
        {t('plugin')}
      </span>
      <h2 dir="auto">{title || t('untitled')}</h2>
      <p dir="auto" className="whitespace-pre-wrap">
        {content.text}
      </p>
    </>
  )
}

function FilePreview({ file }: { file: Attachment }) {
  const { t } = useTranslation()
  const values: [label: string, value: ReactNode][] = [
    [t('type'), file.mime || '—'],
    [t('size'), formatSize(Math.ceil(Number(file.size) / 1024), 'KB')],
    [t('location'), [file.folderPath, file.path].filter(Boolean).join(' · ')],
  ]
  return (
    <>
      <div className="search-picture">
        {/* Thumbnail: moving along the results would load every photo in full size. */}
        {attachmentKind(file) === 'image' ? (
          <ImageThumbnail key={file.id} src={file.path} />
        ) : (
          <AttachmentThumb item={file} size={96} />
        )}
      </div>
      <h2>
        <bdi>{file.name}</bdi>
      </h2>
      <dl className="search-values">
        {values.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
      </dl>
    </>
  )
}
