import { articleDescription, articleTitle, readingMinutes } from '../../contracts/articleFacts.ts'
import type { PublicShareReply, SharedNote } from '../../contracts/publicShare.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { formatDate } from '../../stores/time/formatDate.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { PublicAttachmentList } from './PublicAttachmentList.tsx'
import { PublicSeoHead } from './PublicSeoHead.tsx'
import { type PublicAttachment, publicAttachmentKind } from './publicAttachmentKind.ts'

interface SharedArticleProps {
  note: SharedNote
  reply: PublicShareReply
}

/** A shared note as an article. */
export function SharedArticle({ note, reply: { author, publishedAt, showAuthor } }: SharedArticleProps) {
  const { t, i18n } = useTranslation()
  const { content, attachments, updatedAt } = note
  const published = new Date(publishedAt ?? note.createdAt)
  const localDate = (options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(i18n.language, options).format(published)
  const title = articleTitle(note) || t('quenzo-share')
  const canonical = window.location.origin + window.location.pathname
  const picture = attachments.find((file) => publicAttachmentKind(file) === 'image')?.path || author?.image
  const dates = { datePublished: published.toISOString(), dateModified: new Date(updatedAt).toISOString() }
  // Visitors get every address with a ticket of its own.
  const isInText = ({ path }: PublicAttachment) => content.includes(path.replace(/\?.*/, ''))
  const isNamed = showAuthor !== false

  return (
    <article>
      <PublicSeoHead
        title={title}
        description={articleDescription(content)}
        canonical={canonical}
        image={picture ? apiUrl(picture) : undefined}
        type="article"
        author={author?.name}
        publishedAt={dates.datePublished}
        modifiedAt={dates.dateModified}
        jsonLd={{
          '@context': 'https://schema.org',
          '@type': 'BlogPosting',
          headline: title,
          ...dates,
          author: author ? { '@type': 'Person', name: author.name } : undefined,
          mainEntityOfPage: canonical,
        }}
      />
      <header>
        {isNamed ? (
          <>
            <UserAvatar
              account={{ id: '', name: author?.name || 'Quenzo', image: author?.image || null }}
              withoutName
              size={44}
            />
            <div>
              <strong>{author?.name || t('quenzo-user')}</strong>
              <p>
                {localDate({ dateStyle: 'long', timeStyle: 'short' })} ·{' '}
                {t('reading-minutes', { count: readingMinutes(content) })}
              </p>
            </div>
          </>
        ) : (
          <p>{t('shared-on', { date: localDate({ dateStyle: 'long' }) })}</p>
        )}
      </header>
      <section data-public-share-content>
        <MarkdownRender content={content} isShareMode largeSpacing />
      </section>
      <PublicAttachmentList attachments={attachments.filter((file) => !isInText(file))} />
      <footer>
        {/* The application is another document, with a session of its own. */}
        <a href="/">
          <img src="/logo.png" alt="" width="20" height="20" />
          Published with Quenzo
        </a>
        <span>{t('last-updated-on', { date: formatDate(new Date(updatedAt), 'YYYY-MM-DD') })}</span>
      </footer>
    </article>
  )
}
