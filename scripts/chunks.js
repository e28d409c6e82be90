// Which code comes in one file. A first visit fetches every file that is kept on the device, and many small ones cost
// more in requests and in lost compression than in code; so what is mostly used together stays together.

const find = (pattern, id) => pattern.exec(id.replaceAll('\\', '/'))

/** One file for all that the patterns find. */
const together = (name, ...patterns) => ({ name, test: (id) => patterns.some((pattern) => find(pattern, id)) })

/** One file for each folder that the pattern's group finds. */
const byFolder = (pattern) => ({ name: (id) => find(pattern, id)?.[1].replaceAll('/', '-') })

/**
 * A module belongs to the first group that names it or needs it, which is why the list runs from the ground floor up.
 * @type {import('vite').Rolldown.CodeSplittingGroup[]}
 */
export const chunks = [
  // No page's budget counts the map.
  together('leaflet', /node_modules\/leaflet\//),
  // Nearly every page has some of these, so they come with the start page.
  together(
    'basics',
    /@lucide|src\/(app\/|lib\/(?!saltedAes|money))/,
    /src\/services\/servers\/(?!handshake\/DiffieHellman)/,
    /src\/controls\/(frame|display\/(?!QrCode|Ph)|boxes\/(?!ButtonGetWeight)|scan\/Barcode|search\/(Debounced|SearchBox))/,
    /src\/module\/offlineapp\/(engine|queue)\//,
  ),
  { name: 'start', tags: ['$initial'] },
  together('routes', /src\/module\/\w+\/routes\.ts/),
  together('ciphers', /src\/lib\/saltedAes/, /src\/services\/servers\/handshake\/DiffieHellman/),
  together('markup', /src\/controls\/TrustedHtml/),
  together('qrCode', /src\/controls\/display\/QrCode/, /src\/module\/whs\/shared\/createCode/),
  together(
    'warehouse',
    /src\/controls\/scan\/(ChooseCharacter|CheckLetterCards)/,
    /src\/module\/whs\/(data\/pushMessages|shared\/(?!createCode|productProof))/,
  ),
  together('picking', /src\/module\/whs\/picking\/shared\/(?!orders\/(Several|Job|Voucher)|output\/OutputVoucher)/),
  // Pickers with check letters, whose pages are the heaviest, take one order at a time and have vouchers of their own.
  together('jobs', /src\/module\/whs\/picking\/shared\//),
  // All else that several screens share, in a file for each set of screens.
  {
    ...together('shared', /src\/(controls|services|lib|module\/(offlineapp|whs\/data|.*\bshared))\/|@noble|big\.js/),
    minShareCount: 2,
    entriesAware: true,
  },
  byFolder(/src\/module\/(whs\/(?:picking|replenishment|division)\/(?!shared)\w+)\//),
  byFolder(/src\/module\/((?!whs|offlineapp|common|home|product)\w+)\/(?!shared|.*(ApprovalDate|LeafletMap))/),
]

/** Features that can do nothing without a network. They are fetched when first opened, not kept in advance. */
const onlineOnly = /src\/module\/(email|user|oldproduct|phonesticker|vas|posm|storereview)\/(?!routes)/

/**
 * Every script names the files that it needs, so the names are short.
 * @param {import('vite').Rolldown.PreRenderedChunk} chunk
 */
export const chunkFileName = ({ moduleIds }) =>
  moduleIds.some((id) => find(onlineOnly, id)) ? 'assets/online-[hash].js' : 'assets/[hash].js'
