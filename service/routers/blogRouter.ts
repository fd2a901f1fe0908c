import type { BlogHome, BlogSettings } from '../../src/contracts/blog.ts'
import { blogInputs } from '../../src/contracts/inputs/blogInputs.ts'
import { procedure, publicProcedure, router } from '../rpc.ts'

/** Nobody can publish here yet, so every name answers as one without a public blog. */
const noBlog: BlogHome = {
  profile: null,
  counts: { all: 0, articles: 0, notes: 0 },
  facets: { tags: [], years: [] },
  posts: [],
  totalPages: 0,
  canManage: false,
}

export const blogRouter = router({
  settings: procedure.query((): BlogSettings => ({ username: '' })),
  home: publicProcedure.input(blogInputs.home).query(() => noBlog),
})
