import type { Company, Customer, District, Province, Ward } from '@/module/common/shared/lookups'

export const customer: Customer = {
  FULLNAME: 'Nguyễn Văn Bình',
  MAINMOBILE: '0901234567',
  GENDER: 1,
  ADDRESS: '12 Nguyễn Thị Thập',
}

export const company: Company = {
  TAXNO: '0312345678',
  COMPANYNAME: 'Công ty TNHH Sao Mai',
  MAINPHONE: '02838123456',
  ADDRESS: '45 Lê Lợi',
}

export const provinces: Province[] = [
  { PROVINCEID: 3, PROVINCENAME: 'Hồ Chí Minh' },
  { PROVINCEID: 5, PROVINCENAME: 'Hà Nội' },
]

/** By province. */
export const districts: Record<number, District[]> = {
  3: [
    { DISTRICTID: 31, DISTRICTNAME: 'Quận 1' },
    { DISTRICTID: 37, DISTRICTNAME: 'Quận 7' },
  ],
  5: [{ DISTRICTID: 51, DISTRICTNAME: 'Quận Hoàn Kiếm' }],
}

/** By district. */
export const wards: Record<number, Ward[]> = {
  31: [{ WARDID: 311, WARDNAME: 'Phường Bến Nghé' }],
  37: [
    { WARDID: 371, WARDNAME: 'Phường Tân Phong' },
    { WARDID: 372, WARDNAME: 'Phường Tân Phú' },
  ],
  51: [{ WARDID: 511, WARDNAME: 'Phường Hàng Bạc' }],
}

/** Where all the stores stand. */
export const storePlace = { ProvinceID: 3, DistrictID: 37 }
