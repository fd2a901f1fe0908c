/** Whether a request through the proxy came through. */
export interface ProxyTestResult {
  success: boolean
  message: string
  /** Milliseconds. */
  responseTime?: number
  statusCode?: number
  error?: string
}
