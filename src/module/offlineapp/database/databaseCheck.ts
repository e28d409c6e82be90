import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { diskIsFull, tellsOfDamage } from '@/device/database/storageFailures'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { OfflineBusinessApi } from '../OfflineBusinessApi'
import { OfflineAppService } from '../queue/OfflineAppService'
import type { DatabaseFile } from './DatabaseFile'
import { SQLiteHelperService } from './SQLiteHelperService'

/** Why the whole database is fetched anew, as the database dialog tells it. */
interface Restart {
  /** First line; the one of the check stays when absent. */
  loading: string
  progress: string
  download: string
  ready: string
  offline: string
  /** What the check resolves with when the server has no file to offer. */
  unoffered: 0 | 1
  /** Ends that leave the progress line standing. */
  progressStays: readonly ('offline' | 'noReply' | 'refused')[]
}

/** Why no new file has come, as it is told where no old one can serve. */
interface Failure {
  /** See `DatabaseFile.CheckDatabaseFile`. */
  code: 0 | 1 | 2
  text: string
  progressStays?: boolean
}

/** How long the server may be silent before a sound database serves on. */
const patience = 10_000

const connection = 'Vui lòng kiểm tra kết nối.'
const noRoom = 'Bộ nhớ của máy đã đầy. Vui lòng xóa bớt hình ảnh hoặc tệp trên máy.'
const ready = 'Ứng dụng đã sẵn sàng, nhấn xác nhận để tiếp tục thao tác.'
const firstData = 'Đang khởi tạo dữ liệu cho ứng dụng, vui lòng chờ trong giây lát.'
const looking = 'Đang kiểm tra dữ liệu của ứng dụng'
const damaged = 'Phát hiện DB bị lỗi, ứng dụng sẽ tiến hành khởi tạo lại cơ sở dữ liệu'
const download = 'Bắt đầu tải dữ liệu mới từ Server'
const offline = 'Điện thoại của bạn bị rớt mạng. Vui lòng tắt Wifi bật lại!'

/** Their texts are given, to the full stop: near-copies among them are meant. */
const restarts = {
  notOpenable: {
    loading: firstData,
    progress: 'Phát hiện ứng dụng chưa có dữ liệu',
    download,
    ready,
    offline: connection,
    unoffered: 0,
    progressStays: ['offline'],
  },
  fileMissing: {
    loading: firstData,
    progress: looking,
    download,
    ready,
    offline: connection,
    unoffered: 0,
    progressStays: ['noReply'],
  },
  versionUnreadable: {
    loading: damaged,
    progress: damaged,
    download,
    ready,
    offline,
    unoffered: 0,
    progressStays: ['offline', 'noReply', 'refused'],
  },
  versionRefused: {
    loading: damaged + '.',
    progress: damaged,
    download,
    ready,
    offline,
    unoffered: 0,
    progressStays: [],
  },
  countFailed: {
    loading: damaged + '.',
    progress: damaged,
    download: download + '.',
    ready: 'Ứng dụng đã sẵn sàng.',
    offline,
    unoffered: 1,
    progressStays: [],
  },
  declined: {
    loading: damaged,
    progress: damaged,
    download,
    ready,
    offline,
    unoffered: 0,
    progressStays: ['noReply'],
  },
} satisfies Record<string, Restart>

/** The check behind `DatabaseFile.CheckDatabaseFile`. */
export async function checkDatabase(app: App, file: DatabaseFile): Promise<0 | 1> {
  const { root } = app
  root.AlertLoadingDB = 'Đang khởi tạo dữ liệu cho ứng dụng. Vui lòng đợi giây lát.'
  root.isLoadingInitDBError = true
  try {
    const outcome = await check(app, file).catch((failure: Failure) => goOnWithout(app, failure))
    // Of an earlier check.
    root.AlertInitDBError = ''
    return outcome
  } finally {
    root.isLoadingInitDBError = false
  }
}

async function check(app: App, file: DatabaseFile): Promise<0 | 1> {
  const { root } = app
  const queue = app.use(OfflineAppService)
  if ((await file.access()) !== 'given') {
    const text =
      'Lỗi khởi tạo DB. Lý do: "Không khởi tạo được các factory hỗ trợ". Vui lòng tắt ứng dụng thử lại. ' +
      'Nếu vẫn lỗi, vui lòng cập nhật Android System WebView.'
    throw { code: 2, text } satisfies Failure
  }
  try {
    await app.use(SQLiteHelperService).initDB('', 'OfflineApp.db')
  } catch {
    root.ProcessRunnig = restarts.notOpenable.progress
    return restart(app, file, restarts.notOpenable)
  }
  root.ProcessRunnig = looking
  if (!(await app.device.databases.exists('OfflineApp.db'))) return restart(app, file, restarts.fileMissing)
  if (await queue.checkQueue().then(() => false, tellsOfDamage)) return restart(app, file, restarts.countFailed)
  root.ProcessRunnig = 'Bắt đầu kiểm tra version dữ liệu của ứng dụng'
  const clientVersion = await queue.GetClientVersion().catch(() => null)
  if (clientVersion === null) return restart(app, file, restarts.versionUnreadable)
  root.ProcessRunnig = 'Bắt đầu gọi lên Server để kiểm tra version ứng dụng'
  const request = app.use(OfflineBusinessApi).CheckVersionAPI({ clientVersion, clientPassword: '' })
  const reply = await answered(app, request)
  if (!reply) {
    const text = 'Không gọi lên Server để kiểm tra phiên bản được.'
    throw { code: 1, text } satisfies Failure
  }
  if (reply.result !== 0) return restart(app, file, restarts.versionRefused)
  if (!reply.t.isUpdateVersion || file.isPutOff) return end(app, 0, ready)
  let offered
  try {
    offered = await file.offerDataVersion(reply.t.downloadLink, (progress) => (root.ProcessRunnig = progress))
  } catch {
    return restart(app, file, restarts.countFailed)
  }
  if (offered === null)
    return end(app, 1, 'Cần cập nhật DB mới nhưng có dữ liệu chưa đồng bộ lên Server. Vui lòng đợi trong giây lát.')
  // One that couldn't be had is offered again later; who declines it gets it all the same.
  return offered === -1 ? restart(app, file, restarts.declined) : end(app, offered, ready)
}

/** Fetches a complete database, whatever the device has. */
async function restart(app: App, file: DatabaseFile, why: Restart): Promise<0 | 1> {
  const { root } = app
  const failure = (end: Restart['progressStays'][number], code: Failure['code'], text: string): Failure => ({
    code,
    text,
    progressStays: why.progressStays.includes(end),
  })
  if (!root.IsOnline) throw failure('offline', 0, why.offline)
  return file.marked(async () => {
    root.AlertLoadingDB = why.loading
    root.ProcessRunnig = why.progress
    const reply = await answered(app, file.askForWhole())
    if (!reply)
      throw failure(
        'noReply',
        1,
        'Gọi lên Server để kiểm tra Version DB không được. Kiểm tra mạng, tắt/bật Wifi và thử lại.',
      )
    if (reply.result !== 0) throw failure('refused', 1, 'Kiểm tra version DB bị lỗi: ' + (reply.messageError ?? ''))
    if (reply.t.isUpdateVersion) {
      root.ProcessRunnig = why.download
      try {
        await file.DownloadSqlLite(reply.t.downloadLink, 'OfflineApp.db', (progress) => (root.ProcessRunnig = progress))
      } catch (reason) {
        throw { code: 2, text: failureText(reason) === diskIsFull ? noRoom : connection } satisfies Failure
      }
    } else if (!(await isSound(app))) throw { code: 1, text: connection } satisfies Failure
    root.AlertInitDB = why.ready
    return reply.t.isUpdateVersion ? 1 : why.unoffered
  })
}

/** The answer to `request`, or null. Who has a sound database doesn't wait long for it. */
function answered<Reply>(app: App, request: Promise<Reply | null>): Promise<Reply | null> {
  const answer = request.catch(() => null)
  const silence = app.life.wait(patience).then(async () => ((await isSound(app)) ? null : answer))
  return Promise.race([answer, silence])
}

/** No new file has come. A sound old one serves on; without one the worker is told, and the code of the failure thrown. */
async function goOnWithout(app: App, { code, text, progressStays }: Failure): Promise<0 | 1> {
  if (await isSound(app)) return end(app, 0, ready)
  if (!progressStays) app.root.ProcessRunnig = ''
  app.root.AlertInitDBError = text
  void app.use(ContentUpdate).checkPutOff()
  throw code
}

/** The database that is there opens, and its version and queue can be read. */
async function isSound(app: App): Promise<boolean> {
  const queue = app.use(OfflineAppService)
  try {
    await app.use(SQLiteHelperService).initDB('', 'OfflineApp.db')
    await queue.GetClientVersion()
    await queue.checkQueue()
    return true
  } catch {
    return false
  }
}

function end({ root }: App, outcome: 0 | 1, text: string): 0 | 1 {
  root.ProcessRunnig = ''
  root.AlertInitDB = text
  return outcome
}
