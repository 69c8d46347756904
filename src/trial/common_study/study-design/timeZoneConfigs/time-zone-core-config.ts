/*
 * Turns a text list of time zone names into the options that the platform fragments share. The
 * position of a name decides its code, so the order of the list is data and not layout. The
 * Android, iOS and web modules hand on the same object, so an edit to the list reaches all three.
 */
import { ArrayRef } from '@/core/registry';

/**
 * A zone's place in the list is its code in the portal; each group holds ten. A dash keeps the place of a zone
 * that no device offers. Aliases of one zone have codes of their own.
 */
const zones = `
  Pacific/Honolulu America/Anchorage US/Alaska America/Los_Angeles America/Santa_Isabel America/Tijuana
    America/Vancouver America/Chihuahua America/Hermosillo America/Ojinaga
  America/Phoenix America/Yellowknife America/Dawson_Creek America/Bahia_Banderas America/Cancun
    America/Chicago America/Matamoros America/Merida America/Mexico_City America/Monterrey
  America/Winnipeg America/New_York America/Montreal America/Puerto_Rico America/Rio_Branco
    America/Halifax America/St_Johns Canada/Newfoundland America/Belem America/Sao_Paulo
  America/Noronha Europe/Dublin Europe/London Europe/Amsterdam Europe/Berlin Europe/Bratislava
    Europe/Brussels Europe/Copenhagen Europe/Ljubljana Europe/Madrid
  Europe/Paris Europe/Rome Europe/Stockholm Europe/Vienna Europe/Warsaw Europe/Zagreb
    Africa/Johannesburg Asia/Jerusalem Europe/Athens Europe/Bucharest
  Europe/Istanbul Europe/Kaliningrad Europe/Vilnius Europe/Moscow Asia/Yekaterinburg Asia/Omsk
    Asia/Krasnoyarsk Asia/Irkutsk Asia/Taipei Australia/Perth
  Asia/Tokyo Asia/Yakutsk Australia/Adelaide Australia/Darwin Australia/Yancowinna Asia/Vladivostok
    Australia/Sydney Australia/Tasmania Asia/Magadan Pacific/Auckland
  Pacific/Chatham America/Bogota America/Santiago America/Buenos_Aires America/Campo_Grande
    America/Blanc-Sablon Pacific/Pago_Pago Europe/Lisbon Europe/Belgrade Europe/Budapest
  Europe/Oslo Europe/Prague Europe/Zurich Europe/Helsinki Europe/Kiev Europe/Minsk Europe/Riga
    Europe/Sofia Europe/Tallinn Europe/Uzhgorod
  Europe/Zaporozhye Europe/Samara Asia/Calcutta Asia/Kathmandu Australia/Eucla Australia/Brisbane
    Asia/Sakhalin Asia/Anadyr Asia/Tbilisi Asia/Aqtau
  - Europe/Volgograd Pacific/Yap Pacific/Easter Kwajalein - America/Guatemala Asia/Chongqing Asia/Harbin
    Asia/Ho_Chi_Minh
  Asia/Shanghai Africa/Cairo Africa/Casablanca Africa/Lagos Africa/Tunis Africa/Windhoek America/Adak
    America/Bahia America/Boise America/Caracas
  America/Costa_Rica America/Denver America/Grand_Turk America/Knox_IN America/Santo_Domingo
    America/Scoresbysund Asia/Almaty Asia/Amman Asia/Baku Asia/Bangkok
  Asia/Beirut Asia/Colombo Asia/Damascus Asia/Dhaka Asia/Gaza Asia/Jakarta Asia/Kabul Asia/Katmandu
    Asia/Kolkata Asia/Manila
  Asia/Rangoon Asia/Riyadh Asia/Seoul Asia/Tehran Asia/Yerevan Atlantic/Azores Atlantic/Canary
    Atlantic/Cape_Verde Atlantic/Reykjavik Atlantic/South_Georgia
  Brazil/Acre Brazil/East GMT NZ Pacific/Fiji Pacific/Guadalcanal Pacific/Samoa US/Aleutian US/Hawaii
`;

/**
 * Numbering has to come before the filter, or the codes after a dash would shift. Counting starts
 * at 0: Pacific/Honolulu is 0 and America/Phoenix, which opens the second group, is 10. The dash
 * at 100 is dropped, yet Europe/Volgograd after it still gets 101. Asia/Calcutta is 92 and its
 * alias Asia/Kolkata 138. Put a new zone at the end, where it gets 159, or in place of a dash;
 * inserting or deleting a name elsewhere changes the codes of those behind it.
 */
export default {
  core: {
    timeZoneOptions: ArrayRef(
      zones
        .trim()
        .split(/\s+/)
        .map((tzId, oqId) => ({ tzId, oqId }))
        .filter(({ tzId }) => tzId !== '-'),
    ),
  },
};
