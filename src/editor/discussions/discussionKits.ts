import { CommentPlugin, DiscussionPlugin } from './discussionPlugins.ts'

export const DiscussionKit = [DiscussionPlugin]
export const CommentKit = [CommentPlugin]
