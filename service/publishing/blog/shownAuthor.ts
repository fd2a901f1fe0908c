import type { Blog } from './readBlog.ts'

interface Author {
  name: string
  image: string
}

/** Removes the name and avatar if the blog hides them. */
export const shownAuthor = ({ name, image }: Author, { showName, showAvatar }: Blog): Author => ({
  name: showName ? name : '',
  image: showAvatar ? image : '',
})

/** The author's name, or the username if the name is hidden. */
export const authorName = ({ author, username, showName }: Blog) => (showName ? author.name : `@${username}`)
