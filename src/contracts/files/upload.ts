/** The response of POST /api/file/upload. */
export interface UploadResult {
  id: string
  fileName: string
  /** A path on the API origin. */
  filePath: string
  type: string
  size: number
  /** Null at the root, also if its folder is gone. */
  folderId: string | null
}
