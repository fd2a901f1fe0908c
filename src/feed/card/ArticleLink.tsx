import type { MouseEvent } from 'react'
import { Link, useLocation } from 'react-router'
import { rememberPlace } from '../list/readingPlace.ts'

interface ArticleLinkProps {
  noteId: string
  title: string
}

/** Lies under everything that can be pressed on an article's card, so that the rest of it leads to the article. */
export function ArticleLink({ noteId, title }: ArticleLinkProps) {
  const { pathname, search } = useLocation()
  const leave = ({ currentTarget }: MouseEvent) => {
    const list = currentTarget.closest('.scroll-area')
    if (list) rememberPlace(list.scrollTop, pathname + search)
  }
  return <Link to={`/detail?id=${noteId}`} className="note-card-link" aria-label={title} onClick={leave} />
}
