import { z } from 'zod'
import { byId, newId } from '../sharedInputs.ts'
import { featureCategories, maxFeatureImages, roadmapStages } from './featureRequest.ts'

const logEntry = z.object({
  level: z.enum(['log', 'info', 'warn', 'error']),
  message: z.string().max(2000),
  time: z.string().max(40),
})

export const bugReportInputs = {
  create: z.object({
    id: newId,
    message: z.string().trim().min(1).max(200_000),
    logs: z.array(logEntry).max(100).optional(),
    replayUrl: z.string().max(2000).optional(),
    url: z.string().max(10_000).optional(),
    userAgent: z.string().max(2000).optional(),
  }),
}

export const featureRequestInputs = {
  list: z.object({
    sort: z.enum(['newest', 'score', 'comments']).default('newest'),
    page: z.number().int().min(0).max(100_000).default(0),
    category: z.enum(featureCategories).optional(),
    limit: z.number().int().min(1).max(50).default(20),
  }),
  detail: byId,
  create: z.object({
    id: newId,
    title: z.string().max(160).refine(hasAtLeast(3), 'The title is too short'),
    description: z.string().max(10_000).refine(hasAtLeast(10), 'The description is too short'),
    category: z.enum(featureCategories),
    attachmentIds: z.array(z.string()).max(maxFeatureImages).default([]),
  }),
  vote: z.object({ id: z.string(), value: z.union([z.literal(1), z.literal(-1), z.literal(0)]) }),
  adminUpdate: z.object({
    id: z.string(),
    roadmapStatus: z.enum(roadmapStages).nullable().optional(),
    hidden: z.literal(true).optional(),
  }),
  delete: byId,
  adminDelete: byId,
  commentList: z.object({ featureRequestId: z.string() }),
  createComment: z.object({
    id: newId,
    featureRequestId: z.string(),
    body: z.string().max(10_000).refine(hasAtLeast(1), 'The comment is empty'),
  }),
  deleteComment: byId,
}

/** Texts are stored as written, but blanks alone say nothing. */
function hasAtLeast(letters: number) {
  return (text: string) => text.trim().length >= letters
}
