import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { SupportOption } from '@/core/session/types';

/** In the order of the countries' English names. */
const countries = `
  ARGENTINA ARMENIA AUSTRALIA AUSTRIA BELARUS BELGIUM BOSNIA BRAZIL BULGARIA CANADA CHILE CHINA COLOMBIA
  COSTA_RICA CROATIA CZECH_REPUBLIC DENMARK EGYPT EL_SALVADOR ESTONIA FINLAND FRANCE GERMANY GREECE
  GUATEMALA HONG_KONG HUNGARY ICELAND INDIA INDONESIA IRELAND ISRAEL ITALY JAPAN LATVIA LEBANON LITHUANIA
  MALAYSIA MEXICO MOLDOVA NETHERLANDS NEW_ZEALAND NORWAY PAKISTAN PANAMA PERU PHILIPPINES POLAND PORTUGAL
  PUERTO_RICO ROMANIA RUSSIA SAUDI_ARABIA SERBIA SINGAPORE SLOVAKIA SLOVENIA SOUTH_AFRICA SOUTH_KOREA
  SPAIN SWEDEN SWITZERLAND TAIWAN THAILAND TUNISIA TURKEY UKRAINE UAE UK US VENEZUELA
`;

/** How many numbers a country has, where it isn't one. */
const severalNumbers: Record<string, number> = {
  BELGIUM: 3,
  CHINA: 2,
  MEXICO: 2,
  RUSSIA: 5,
  SWITZERLAND: 3,
  US: 2,
  VENEZUELA: 2,
};

function supportOption(country: string): SupportOption {
  const number = `SUPPORT_NUMBER_${country}`;
  const count = severalNumbers[country];
  return {
    text: `SUPPORT_NAME_${country}`,
    number: count ? Array.from({ length: count }, (_, i) => `${number}_${i + 1}`) : number,
    display: true,
  };
}

export default {
  supportOptions: ArrayRef(countries.trim().split(/\s+/).map(supportOption)),
} satisfies StudyDesignFragment;
