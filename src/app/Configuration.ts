import type { CurrentUser } from './SessionRecord'
import type { Settings } from './settings'

/** Every address and switch that the app reads by name. Only the last three values change while it runs. */
export class Configuration {
  readonly UrlVersion: string
  readonly UrlVersionSSO: string
  readonly UrlWebApps: string
  readonly UrlCheckUpdate: string
  readonly UrlMobileService: string
  readonly UrlLogisticAPI: string
  readonly UrlGateway: string
  readonly UrlMobileLocalService: string
  readonly PrinterServiceAddress: string
  readonly UrlPrinterService: string
  /** The second print service. */
  readonly PrinterServiceAlternateAddress: string
  readonly Url_HandShake_KeyExchange: string
  readonly Url_CheckHandShake: string
  readonly Url_TokenAuthentication_LoginForMobile: string
  readonly Url_HandShakeMobile_KeyExchange: string
  readonly Url_HandShakeMobile_CheckHandShake: string
  /** Passphrase of the staff identity codes. */
  readonly AES_KEY: string

  /** User names whose logistics calls go through the gateway, framed by commas; ",-1,": everyone's. */
  readonly strListUserNameSSOConfig: string = ',-1,'
  /** Store ids whose logistics calls go through the gateway, framed by commas; ",-1,": every store's. */
  readonly strListStoreSSOConfig: string = ',-1,'

  /**
   * The session's user as the logistics calls see it. The work-store load sets this and the next two, a sign-in on the
   * app's own page this and the key.
   */
  objUser: Partial<CurrentUser> = {}
  storeIDField = ''
  /** Bearer key of the logistics API. */
  LogisticAPIAuthenKey = ''

  constructor({ servers, contentUpdate, identityCodePassphrase }: Settings) {
    this.UrlVersion = servers.mobile
    this.UrlVersionSSO = servers.signOn
    this.UrlWebApps = servers.online
    this.UrlCheckUpdate = contentUpdate
    this.UrlMobileService = servers.warehouse
    this.UrlLogisticAPI = servers.logistics + '/apisso'
    this.UrlGateway = servers.gateway + '/apisso'
    this.UrlMobileLocalService = servers.local + '/ServiceLocal/'
    this.PrinterServiceAddress = servers.print + '/PrinterService/PrinterSvc.asmx/'
    this.UrlPrinterService = this.PrinterServiceAddress + 'Print'
    this.PrinterServiceAlternateAddress = (servers.secondPrint ?? servers.print) + '/PrinterService/PrinterSvc.asmx/'
    this.Url_HandShake_KeyExchange = this.UrlVersionSSO + '/WebService/HandShake.asmx/KeyExchange'
    this.Url_CheckHandShake = this.UrlVersionSSO + '/WebService/HandShake.asmx/CheckHandShake'
    this.Url_TokenAuthentication_LoginForMobile = this.UrlVersionSSO + '/WebService/TokenAuthentication.asmx/Login'
    this.Url_HandShakeMobile_KeyExchange = this.UrlVersion + '/HandShake.asmx/KeyExchange'
    this.Url_HandShakeMobile_CheckHandShake = this.UrlVersion + '/HandShake.asmx/CheckHandShake'
    this.AES_KEY = identityCodePassphrase
  }
}
