export interface EdgeEnvironment {
  /** Serves the files of the built client, and the not-found page for all others. */
  ASSETS: { fetch: (request: Request) => Promise<Response> }
  /** Reaches that service, if not by its public address. */
  SERVICE?: { fetch: (address: string, options: RequestInit) => Promise<Response> }
  /** The service that knows the public blogs. */
  PUBLIC_API_ORIGIN?: string
}
