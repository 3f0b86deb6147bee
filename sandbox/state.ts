/**
 * Everything the sandbox knows, as plain data. Each fact stands here once; answers are worked
 * out from it. Areas add what they need; nobody keeps data anywhere else.
 * Times are kept as milliseconds since 1970 and written as UTC texts only in answers.
 */

export type Id = number

export interface Permission {
  id: Id
  parentId: Id
  name: string
  slug: string
  description: string
  sort: number
}

export interface PayRule {
  fixedRateType: 'per_hour' | 'per_shift' | null
  fixedRateAmount: number | null
  fixedRate: boolean
  salesReward: boolean
  reward: Record<string, unknown>[]
  excludesMenu: Id[]
  excludesMenuFolder: Id[]
  includesMenuFolder: { id: Id; amount: number | null; amountType: string }[]
}

/** Role ids repeat from cafe to cafe: role 1 is the owner everywhere. */
export interface Role {
  id: Id
  cafeId: Id
  name: string
  permissions: Permission[]
  salary: PayRule
  departmentIds: Id[]
  isCeo: boolean
}

/** One person's role in one cafe, with a list of rights of its own. */
export interface Job {
  userId: Id
  cafeId: Id
  roleId: Id
  permissions: Permission[]
  departmentIds: Id[]
}

export interface Person {
  id: Id
  firstName: string
  middleName: string
  lastName: string
  email: string
  phone: string
  password: string
  isConfirmed: boolean
  isPhoneRequested: boolean
  avatar: string
  timezone: string
  canCreateNewCafe: boolean
  isNewUser: boolean
  isRemoved: boolean
}

/** All tokens of one sign-in end together. */
export interface SignIn {
  userId: Id
  accessTokens: { token: string; expiresAt: number }[]
  refreshTokens: string[]
  hasEnded: boolean
}

export interface Letter {
  email: string
  kind: 'confirm' | 'recovery' | 'phone'
  code: string
  link: string
  userId: Id
  sentAt: number
  isUsed: boolean
}

export interface Invitation {
  id: Id
  noticeId: Id
  email: string
  fromUserId: Id
  cafeId: Id
  roleId: Id
  departmentId: Id
  createdAt: number
}

export interface NewsItem {
  id: Id
  image: string
  at: number
  isUnread: boolean
  header: string
  previewText: string
}

export interface LegalEntity {
  id: Id
  ownerId: Id
  name: string
  status: string
  inn: string
  ogrn: number
  nameFull: string
  dateFounding: string
  addressLegal: string
  kpp: number
  taxFormId: Id
  taxRateId: Id
  generalFounderId: Id
  founderFio: string
  phone: string
  userIds: Id[]
}

export interface WorkDay {
  id: Id
  dayWeek: string
  open: string
  close: string
  breakStart: string | null
  breakEnd: string | null
  isRestDay: 0 | 1
  isTwentyFour: 0 | 1
}

export interface Cafe {
  id: Id
  ownerId: Id
  addedAt: number
  cafeName: string
  internalName: string
  typeId: Id
  sumTables: string
  phoneCafe1: string
  phoneCafe2: string
  timezone: string
  address: {
    country: string
    postalCode: string
    region: string
    area: string
    city: string
    street: string
    house: string
    lat: number
    lon: number
  }
  map: { google: string; yandex: string; twogis: string }
  social: { instagram: string; telegram: string; vk: string }
  logo: string
  photos: { id: Id; photo: string; photoTmb: string }[]
  description: string
  booking: 'off' | 'simple' | 'calendar'
  bookingUrl: string | null
  bookingInformationToClient: { tile: Record<string, boolean>; employee: Record<string, boolean> }
  nfc: { isActive: boolean; percoIntegration: boolean; ipAddress: string; port: number }
  terminalRules: {
    delPosition: boolean
    requiredComment: boolean
    timeChange: boolean
    periodOfTime: number
    round: boolean
    discountComment: boolean
  }
  billPreview: {
    billHeader: string[]
    billFooter: string[]
    billFIO: string
    billPrint: 0 | 1
    billPrintQrCodeReview: 0 | 1
    billQrCodeReview: string
    printDeposit: number
    depositPrinterId: Id | null
  }
  depositPrint: { enable: boolean; printerId: Id | null; ip: string; port: string }
  isStockNegative: boolean
  legalEntityIds: Id[]
  workWeek: WorkDay[]
}

export interface Account {
  id: Id
  cafeId: Id
  accountName: string
  posName: string
  legalEntityId: Id
  currencyCode: string
  type: 'cash' | 'electronical'
  isFiscal: boolean
  showInPos: boolean
  useInDeposit: boolean
  /** Balance before the first movement. */
  opening: number
}

/** Every change of an account; its balance is the opening plus the sum of these. */
export interface MoneyMovement {
  id: Id
  cafeId: Id
  accountId: Id
  amount: number
  at: number
  kind: 'receipt' | 'deposit' | 'payment' | 'transfer' | 'salary' | 'supply' | 'correction'
  /** The receipt, client, budget payment … that it belongs to. */
  sourceId: Id | null
  userId: Id
}

/** How a legal entity prints in a cafe; what was never set up has no row. */
interface PrinterRow {
  cafeId: Id
  legalEntityId: Id
  values: Record<string, unknown>
}

export interface Tile {
  id: Id
  tileTypeId: 'table' | 'employee'
  tileNumber: number
  value: string
  seatsAmount: number
  userId: Id | null
  isVisibleInBooking: boolean
}

export interface Department {
  id: Id
  cafeId: Id
  name: string
  photo: string | null
  employeeIds: Id[]
  status: { id: Id; name: string; position: number }[]
  /** In the order of the grid. */
  tiles: Tile[]
  departmentViews: string[]
  departmentViewDefault: string
  legalEntityIds: Id[]
  allowAddTransactionsCheck: boolean
  allowCalculateCheck: boolean
  viewOtherAreaTerminal: boolean
  viewReportsOtherAreaODDS: boolean
  allowReception: boolean
  isStatus: boolean
  printer: { id: Id | null; ip: string; port: string; status: 0 | 1 }
  schema: Record<string, unknown> | null
  removedAt: number | null
}

export interface CafeShift {
  id: Id
  cafeId: Id
  startedAt: number
  endedAt: number | null
  openedBy: Id
}

/** A person's planned shift, and what came of it. */
export interface WorkerShift {
  id: Id
  cafeId: Id
  userId: Id
  departmentId: Id
  /** null for a shift that was opened without a plan. */
  plannedStart: number | null
  plannedEnd: number | null
  cafeShiftId: Id | null
  openedAt: number | null
  closedAt: number | null
}

/** Price-list and stock records keep the members that the client sent, under their wire names. */
export interface MenuFolder {
  id: Id
  cafeId: Id
  parentFolderId: Id
  name: string
  isRemoved: boolean
  values: Record<string, unknown>
}

export interface MenuPosition {
  id: Id
  cafeId: Id
  parentFolderId: Id
  name: string
  /** 1 fixed, 2 by time */
  priceTypeId: 1 | 2
  price: number
  legalEntityId: Id
  taxFormId: Id
  taxRateId: Id
  unitId: Id
  departmentIds: Id[]
  barcodes: string[]
  isRemoved: boolean
  /** Steps of a price by time, stock lines, photo, durations and the rest. */
  values: Record<string, unknown>
}

export interface Client {
  id: Id
  cafeId: Id
  firstName: string
  middleName: string
  lastName: string
  phone: string
  email: string
  loyaltyProgramId: Id | null
  campaignId: Id | null
  qrCode: string | null
  cardNumber: string
  birthday: string | null
  sex: 'male' | 'female' | ''
  comment: string
  smsAllow: boolean
  numberOfVisits: number
  averageBillSum: number
  loyaltyBillSum: number
  bonusBalance: number
  lastVisitAt: number | null
  createdAt: number
  isRemoved: boolean
  values: Record<string, unknown>
}

export interface Deposit {
  id: Id
  cafeId: Id
  clientId: Id
  accountId: Id
  /** Above 0 paid in, below 0 taken out or used for a receipt. */
  amount: number
  at: number
  userId: Id
  receiptId: Id | null
}

export interface LoyaltyProgram {
  id: Id
  cafeId: Id
  name: string
  isDefault: boolean
  isSystem: boolean
  isRemoved: boolean
  values: Record<string, unknown>
}

export interface Promotion {
  id: Id
  cafeId: Id
  name: string
  discountAmount: number
  partnerRewardAmount: number
  menuPositionIds: Id[]
  menuFolderIds: Id[]
  startsAt: number | null
  endsAt: number | null
  isActive: boolean
  isRemoved: boolean
  values: Record<string, unknown>
}

export interface Coupon {
  id: Id
  uid: string
  cafeId: Id
  clientId: Id
  promotionId: Id
  writtenOffAt: number | null
  writtenOffBy: Id | null
  receiptId: Id | null
  menuId: Id | null
  partnerRewardAmountShare: number
}

export interface Bracelet {
  id: Id
  cafeId: Id
  uid: string
  name: string
  number: string
  percoCardId: Id | null
}

export interface Campaign {
  id: Id
  cafeId: Id
  name: string
  startsAt: number
  months: number
  cost: number
}

export interface Guest {
  uid: string
  cafeId: Id
  /** Shown when there is no client record. */
  name: string
  clientId: Id | null
  nfcUid: string
  receiptIds: Id[]
  tileId: Id | null
  departmentId: Id
  startedAt: number
  leftAt: number | null
}

export interface Receipt {
  id: Id
  cafeId: Id
  cafeShiftId: Id
  legalEntityId: Id | null
  tileId: Id | null
  openedAt: number
  openedBy: Id
  readyToPay: boolean
  closedAt: number | null
  closedBy: Id | null
  deletedAt: number | null
  deletedBy: Id | null
  deleteComment: string
  /** Guests who were on it when it closed. */
  guestClientIds: Id[]
  payment: {
    total: number
    discount: number
    discountBonus: number
    discountLoyalty: number
    discountReceipt: number
    comment: string
    accounts: { accountId: Id; value: number }[]
    deposits: { clientId: Id; accountId: Id; value: number }[]
    clientId: Id | null
    loyaltyProgramId: Id | null
    isFiscalPrinted: boolean
    fiscalDocument: unknown
  } | null
}

/** What one request sells: a piece, a share of one, or several. */
export interface Sale {
  id: Id
  cafeId: Id
  receiptId: Id
  menuId: Id
  customerUid: string | null
  userId: Id
  soldAt: number
  prepayAt: number | null
  price: number
  /** In pieces; a share is less than 1. */
  quantity: number
  /** The final amount, once it no longer runs with the time. */
  amount: number | null
  discount: number
  isFiscal: boolean
  isPrinted: boolean
  couponId: Id | null
  removedAt: number | null
  removedBy: Id | null
  removeComment: string
}

export interface Booking {
  id: Id
  cafeId: Id
  addedAt: number
  reservedAt: number
  beginAt: number
  endAt: number
  comment: string
  commentClient: string
  howManyPeople: number
  name: string
  phone: string
  status: 0 | 1
  tileId: Id | null
  departmentId: Id | null
  clientId: Id | null
  source: 'call' | 'app'
  positions: { menuId: Id; quantity: number; amount: number }[]
  /** Set once the guests have been seated. */
  receiptId: Id | null
}

/** A machine of the venue that prints. */
export interface Device {
  id: Id
  name: string
  kind: 'fiscal' | 'receipts'
  isOn: boolean
  refusal: string | null
  isShiftOpen: boolean
}

interface PrintedDocument {
  at: number
  path: string
  body: unknown
}

export interface NoticedRequest {
  at: string
  method: string
  path: string
  query: Record<string, unknown>
  headers: Record<string, unknown>
  body: unknown
  status: number
}

/** What POST /sandbox/next has asked for. */
export interface PlannedFault {
  method: string
  path: string
  status?: number
  message: string
  delay: number
  times: number
  /** The deed is done first; only its answer suffers. */
  isAfter: boolean
}

export interface State {
  /** Start of the open cafe shift of the demonstration; its times count from here. */
  shiftStart: number
  lastIds: Record<string, number>
  permissions: Permission[]
  roles: Role[]
  jobs: Job[]
  people: Person[]
  signIns: SignIn[]
  letters: Letter[]
  invitations: Invitation[]
  news: NewsItem[]
  legalEntities: LegalEntity[]
  cafes: Cafe[]
  accounts: Account[]
  movements: MoneyMovement[]
  printerRows: PrinterRow[]
  departments: Department[]
  cafeShifts: CafeShift[]
  workerShifts: WorkerShift[]
  menuFolders: MenuFolder[]
  menuPositions: MenuPosition[]
  clients: Client[]
  deposits: Deposit[]
  loyaltyPrograms: LoyaltyProgram[]
  promotions: Promotion[]
  coupons: Coupon[]
  bracelets: Bracelet[]
  campaigns: Campaign[]
  guests: Guest[]
  receipts: Receipt[]
  sales: Sale[]
  bookings: Booking[]
  devices: Device[]
  documents: PrintedDocument[]
  requests: NoticedRequest[]
  faults: PlannedFault[]
  /** Answers are worded as another server might word them. */
  speaksFreely: boolean
  /** What POST /sandbox/habits has asked for: see `habit`. */
  habits: Record<string, string>
  /** Uploaded pictures by their path. */
  uploads: Map<string, { type: string; bytes: Uint8Array }>
}

export function emptyState(): State {
  return {
    shiftStart: 0,
    lastIds: {},
    permissions: [],
    roles: [],
    jobs: [],
    people: [],
    signIns: [],
    letters: [],
    invitations: [],
    news: [],
    legalEntities: [],
    cafes: [],
    accounts: [],
    movements: [],
    printerRows: [],
    departments: [],
    cafeShifts: [],
    workerShifts: [],
    menuFolders: [],
    menuPositions: [],
    clients: [],
    deposits: [],
    loyaltyPrograms: [],
    promotions: [],
    coupons: [],
    bracelets: [],
    campaigns: [],
    guests: [],
    receipts: [],
    sales: [],
    bookings: [],
    devices: [],
    documents: [],
    requests: [],
    faults: [],
    speaksFreely: false,
    habits: {},
    uploads: new Map(),
  }
}

interface Kept {
  state: State
  /** Added to the machine's clock; a reset with `now` sets it. */
  clockShift: number
}

// An edit of the sandbox loads its modules anew; what people have entered stays.
const kept = ((globalThis as { tabuloSandbox?: Kept }).tabuloSandbox ??= {
  state: emptyState(),
  clockShift: 0,
})

/** The one state. Read it anew in every function: a reset puts another in its place. */
export function db(): State {
  return kept.state
}

/**
 * Where servers and machines are free to answer in several ways, the sandbox takes the one that is
 * hardest for a client, until a test asks for another by the habit's name.
 */
export const habit = (name: string): string | undefined => db().habits[name]

export function replaceState(state: State): void {
  kept.state = state
}

export function now(): number {
  return Date.now() + kept.clockShift
}

export function setClock(time: number): void {
  kept.clockShift = time - Date.now()
}

/** Ids count up per kind and are never given again. */
export function nextId(kind: keyof State | (string & {})): Id {
  const { lastIds } = db()
  return (lastIds[kind] = (lastIds[kind] ?? 0) + 1)
}

/** After the demonstration's data with its fixed ids: counting goes on behind the highest. */
export function countFrom(kind: keyof State | (string & {}), id: Id): void {
  const { lastIds } = db()
  lastIds[kind] = Math.max(lastIds[kind] ?? 0, id)
}
