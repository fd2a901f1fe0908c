import { join } from 'node:path'
import { buildApp } from './buildApp.ts'

/** Builds the App in one of the folders beside this one. */
export const buildSample = (name: string, changes?: object) =>
  buildApp(join(import.meta.dirname, '..', name), changes)
