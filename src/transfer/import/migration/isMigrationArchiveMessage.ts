export interface MigrationArchiveMessage {
  type: 'QUENZO_CLOUD_MIGRATION_ARCHIVE'
  requestId: string
  fileName: string
  archive: Blob
}

const isObject = (data: unknown): data is Record<string, unknown> => typeof data === 'object' && data !== null

/** Whether the message contains the requested archive. */
export const isMigrationArchiveMessage = (
  data: unknown,
  requestId: string,
): data is MigrationArchiveMessage =>
  isObject(data) &&
  data.type === 'QUENZO_CLOUD_MIGRATION_ARCHIVE' &&
  data.requestId === requestId &&
  typeof data.fileName === 'string' &&
  data.fileName.length >= 1 &&
  data.fileName.length <= 255 &&
  data.archive instanceof Blob &&
  data.archive.size > 0
