/** The response of POST /api/file/upload. */
export interface UploadResult {
  id: string
  fileName: string
  /** A path on the API origin. */
  filePath: string
  type: string
  size: number
}
