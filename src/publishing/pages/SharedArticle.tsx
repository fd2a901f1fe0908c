import type { ReactNode } from 'react'
import {
  articleDescription,
  articleTitle,
  readingMinutes,
  titleAboveText,
} from '../../contracts/publishing/articleFacts.ts'
import type { PublicShareReply } from '../../contracts/publishing/publicShare.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { blogPath, postPath } from '../blog/blogLinks.ts'
import { feedUrl } from '../blog/feedUrl.ts'
import { PublicAttachmentList } from './PublicAttachmentList.tsx'
import { PublicSeoHead } from './PublicSeoHead.tsx'
import { type PublicAttachment, publicAttachmentKind } from './publicAttachmentKind.ts'

interface SharedArticleProps {
  note: NonNullable<PublicShareReply['data']>
  reply: PublicShareReply
  token: string
  /** Above the byline. */
  head?: ReactNode
  /** Below the files. */
  children?: ReactNode
  /** Replaces the link to Quenzo in the footer. */
  signature?: ReactNode
}

/** A shared note as an article. */
export function SharedArticle({ note, reply, token, head, children, signature }: SharedArticleProps) {
  const { t } = useTranslation()
  const { content, attachments, updatedAt } = note
  const { author, publishedAt, showAuthor, profile } = reply
  const published = new Date(publishedAt ?? note.createdAt)
  const heading = titleAboveText(note)
  const title = articleTitle(note) || profile?.title || t('quenzo-share')
  // A post has two URLs; search engines get one.
  const path = profile ? postPath(profile.username, token) : window.location.pathname
  const canonical = window.location.origin + path
  const picture = attachments.find((file) => publicAttachmentKind(file) === 'image')?.path || author?.image
  const dates = { datePublished: published.toISOString(), dateModified: new Date(updatedAt).toISOString() }
  // Without the query, which is a visitor's ticket and differs for each URL.
  const isInText = ({ path }: PublicAttachment) => content.includes(path.replace(/\?.*/, ''))

  return (
    <article className="whole-pictures">
      <PublicSeoHead
        title={profile && profile.title !== title ? `${title} · ${profile.title}` : title}
        description={articleDescription(note)}
        canonical={canonical}
        image={picture ? apiUrl(picture) : undefined}
        type="article"
        author={author?.name}
        publishedAt={dates.datePublished}
        modifiedAt={dates.dateModified}
        feedUrl={profile ? feedUrl(profile.username, 'rss.xml') : undefined}
        jsonLd={{
          '@context': 'https://schema.org',
          '@type': 'BlogPosting',
          headline: title,
          ...dates,
          author: author?.name ? { '@type': 'Person', name: author.name } : undefined,
          mainEntityOfPage: canonical,
        }}
      />
      {head}
      <header>
        {showAuthor === false ? (
          <p>{t('shared-on', { date: formatDay(published, 'longDay') })}</p>
        ) : (
          <Byline reply={reply}>
            {formatDay(published, 'longDayAndTime')} ·{' '}
            {t('reading-minutes', { count: readingMinutes(content) })}
          </Byline>
        )}
      </header>
      {heading && <h1 dir="auto">{heading}</h1>}
      <section data-public-share-content>
        <MarkdownRender content={content} isShareMode largeSpacing />
      </section>
      <PublicAttachmentList attachments={attachments.filter((file) => !isInText(file))} />
      {children}
      <footer>
        {!profile?.hidePoweredBy &&
          (signature ?? (
            // The application needs a full page load: it starts its own session.
            <a href="/">
              <img src="/logo.png" alt="" width="20" height="20" />
              {t('published-with-quenzo')}
            </a>
          ))}
        <span>{t('last-updated-on', { date: formatDigits(new Date(updatedAt)) })}</span>
      </footer>
    </article>
  )
}

/** Author and date, as far as the blog's settings show them. */
function Byline({ reply, children }: { reply: PublicShareReply; children: ReactNode }) {
  const { t } = useTranslation()
  const { author, profile, authorProfile } = reply
  return (
    <>
      {profile?.showAvatar !== false && (
        <UserAvatar
          account={{ id: '', name: author?.name || 'Quenzo', image: author?.image || null }}
          withoutName
          size={44}
        />
      )}
      <div>
        {profile?.showName !== false && <strong>{author?.name || t('quenzo-user')}</strong>}
        <p>{children}</p>
      </div>
      {authorProfile && (
        <a
          className="shared-author-blog"
          href={blogPath(authorProfile.username)}
          title={t('visit-title', { title: authorProfile.title })}
        >
          {t('visit-profile')} <span className="text-arrow">→</span>
        </a>
      )}
    </>
  )
}
