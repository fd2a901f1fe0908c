import * as z from 'zod/mini'
import { rules } from '../schemaParts.ts'
import { manifestFields } from './manifestFields.ts'
import { normalizeManifest } from './normalizeManifest.ts'
import { refineManifest } from './refineManifest.ts'

/** Checks a manifest, and returns it in the one form that equal manifests have. */
export const appManifestSchema = z.pipe(
  manifestFields.check(rules(refineManifest)),
  z.transform(normalizeManifest),
)
