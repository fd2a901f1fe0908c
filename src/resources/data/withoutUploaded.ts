import { composed } from '../../contracts/composed.ts'
import type { UploadedFile } from '../../contracts/files/resource.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { isOptimisticId } from './optimisticIds.ts'

/**
 * The files that the folder doesn't have yet: people drop a folder again after its upload broke off. Scans may share a name and
 * a size, but not the moment of their last change.
 */
export async function withoutUploaded(files: File[], folderId: string | null): Promise<File[]> {
  if (files.length === 0 || (folderId && isOptimisticId(folderId))) return files
  // If the service can't be reached, the uploads say so.
  const uploaded = await apiClient.attachment.uploads.query({ folderId }).catch(() => [])
  const known = new Set(uploaded.map(traitsOf))
  return files.filter(({ name, size, lastModified }) => {
    return !known.has(traitsOf({ name: composed(name.trim()), size, modifiedAt: lastModified }))
  })
}

const traitsOf = ({ name, size, modifiedAt }: UploadedFile) => JSON.stringify([name, size, modifiedAt])
