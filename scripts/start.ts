/*
 * Waits for the build, then serves the app compressed on `PORT` or 8080.
 */
import { startServer } from '@practice/server'
import { buildWhenChanged } from './buildApp'

await buildWhenChanged()
const port = Number(process.env.PORT ?? 8080)
try {
  const { address } = await startServer({ port, compressed: true })
  console.log(`The app is at ${address}, and how to try it at ${address}/practice`)
} catch (error) {
  // Only a taken port gets advice; any other failure is thrown on.
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is in use. Choose another: PORT=${port + 1} npm start`)
  process.exitCode = 1
}
