import type { Blog } from './readBlog.ts'

interface Author {
  name: string
  image: string
}

/** Who writes a blog, without what it hides. */
export const shownAuthor = ({ name, image }: Author, { showName, showAvatar }: Blog): Author => ({
  name: showName ? name : '',
  image: showAvatar ? image : '',
})

/** What the author is called where a name must stand. */
export const authorName = ({ author, username, showName }: Blog) => (showName ? author.name : `@${username}`)
