import { createBackend } from '@practice/backend'
import { World } from '@practice/World'
import { testApp, type Servers } from './testApp'

/** For `instead`: the practice servers do what they are asked, and their answer is lost. */
export const lostAnswer = Symbol('lostAnswer')

interface Options {
  /** Another phone, whose servers this one has too. */
  beside?: { world: World; backend: ReturnType<typeof createBackend> }
  /** May answer a request in their place. */
  instead?: Servers
  /** Words each answer of theirs to a signed-in user anew. */
  rewrite?: (answer: Response) => Promise<Response>
}

/** The real App in front of the practice servers. */
export async function practiceApp({ beside, instead = () => undefined, rewrite }: Options = {}) {
  const world = beside?.world ?? new World()
  const backend = beside?.backend ?? createBackend(world)
  const settings = await (await backend.request('http://practice.test/settings.json')).json()
  const made = testApp({
    settings,
    servers: async (url, request) => {
      const isForm = url.includes('/signon/WebService/HandShake') || url.endsWith('/token')
      const body = isForm ? new URLSearchParams(request.body as Record<string, string>) : JSON.stringify(request.body)
      const ask = async () => {
        const answer = await backend.request(url, { method: request.method, headers: request.headers, body })
        return rewrite && !isForm ? rewrite(answer) : answer
      }
      const answer = await instead(url, request)
      if (answer !== lostAnswer) return answer ?? ask()
      await ask()
      return new Response('', { status: 504 })
    },
  })
  return { ...made, world, backend }
}
