/** A server whose answer tells that the internet can be reached. */
export interface InternetServer {
  /** Host name, or in a plain browser a whole address. */
  serverAddress: string
  serverTCPport: number
  timeoutMS: number
}

/** The usual probe of a host. */
export function internetServer(host: string): InternetServer {
  return { serverAddress: host, serverTCPport: 443, timeoutMS: 500 }
}
