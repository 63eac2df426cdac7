/**
 * Each line lists aliases and ends with the zone they stand for: first the legacy IANA names, then the Windows IDs and
 * display names. Aliases of UTC map to "Etc/UTC", never to a city. A Windows name that covers several cities maps to
 * one that still follows its rules; Vancouver and Winnipeg, for instance, no longer follow Pacific and Central Time.
 */
export const TIME_ZONE_NAMES = `
Africa/Asmera|Africa/Asmara
Africa/Timbuktu|Africa/Bamako
Egypt|Africa/Cairo
Libya|Africa/Tripoli
America/Atka|US/Aleutian|America/Adak
US/Alaska|America/Anchorage
America/Buenos_Aires|America/Argentina/Buenos_Aires
America/Catamarca|America/Argentina/ComodRivadavia|America/Argentina/Catamarca
America/Rosario|America/Cordoba|America/Argentina/Cordoba
America/Jujuy|America/Argentina/Jujuy
America/Mendoza|America/Argentina/Mendoza
America/Coral_Harbour|America/Atikokan
US/Central|America/Chicago
Navajo|US/Mountain|America/Denver
US/Michigan|America/Detroit
Canada/Mountain|America/Edmonton
Canada/Atlantic|America/Halifax
Cuba|America/Havana
America/Indianapolis|US/East-Indiana|America/Fort_Wayne|America/Indiana/Indianapolis
US/Indiana-Starke|America/Knox_IN|America/Indiana/Knox
Jamaica|America/Jamaica
America/Louisville|America/Kentucky/Louisville
US/Pacific|US/Pacific-New|America/Los_Angeles
Brazil/West|America/Manaus
Mexico/BajaSur|America/Mazatlan
Mexico/General|America/Mexico_City
US/Eastern|America/New_York
Brazil/DeNoronha|America/Noronha
US/Arizona|America/Phoenix
Canada/East-Saskatchewan|Canada/Saskatchewan|America/Regina
America/Porto_Acre|Brazil/Acre|America/Rio_Branco
Chile/Continental|America/Santiago
Brazil/East|America/Sao_Paulo
Canada/Newfoundland|America/St_Johns
America/Virgin|America/St_Thomas
America/Ensenada|Mexico/BajaNorte|America/Tijuana
Canada/Eastern|America/Toronto
Canada/Pacific|America/Vancouver
Canada/Yukon|America/Whitehorse
Canada/Central|America/Winnipeg
Asia/Ashkhabad|Asia/Ashgabat
Asia/Chungking|Asia/Chongqing
Asia/Dacca|Asia/Dhaka
Asia/Saigon|Asia/Ho_Chi_Minh
Hongkong|Asia/Hong_Kong
Asia/Tel_Aviv|Israel|Asia/Jerusalem
Asia/Katmandu|Asia/Kathmandu
Asia/Calcutta|Asia/Kolkata
Asia/Macao|Asia/Macau
Asia/Ujung_Pandang|Asia/Makassar
ROK|Asia/Seoul
PRC|Asia/Shanghai
Singapore|Asia/Singapore
ROC|Asia/Taipei
Iran|Asia/Tehran
Asia/Thimbu|Asia/Thimphu
Japan|Asia/Tokyo
Asia/Ulan_Bator|Asia/Ulaanbaatar
Atlantic/Faeroe|Atlantic/Faroe
Iceland|Atlantic/Reykjavik
Australia/South|Australia/Adelaide
Australia/Queensland|Australia/Brisbane
Australia/Yancowinna|Australia/Broken_Hill
Australia/North|Australia/Darwin
Australia/Tasmania|Australia/Hobart
Australia/LHI|Australia/Lord_Howe
Australia/Victoria|Australia/Melbourne
Australia/West|Australia/Perth
Australia/Canberra|Australia/NSW|Australia/ACT|Australia/Sydney
GMT-0|GMT0|Etc/GMT0|Etc/GMT-0|Greenwich|GMT+0|GMT|Etc/Greenwich|Etc/GMT+0|Etc/GMT
UCT|Etc/UCT
Etc/GMT|Etc/UCT|Etc/UTC|Etc/UTC
Etc/Universal|UTC|Zulu|Etc/Zulu|Universal|Etc/UTC
Europe/Tiraspol|Europe/Chisinau
Eire|Europe/Dublin
Turkey|Europe/Istanbul
Portugal|Europe/Lisbon
GB|GB-Eire|Europe/Belfast|Europe/London
W-SU|Europe/Moscow
Atlantic/Jan_Mayen|Europe/Oslo
Poland|Europe/Warsaw
NZ|Pacific/Auckland
NZ-CHAT|Pacific/Chatham
Pacific/Truk|Pacific/Yap|Pacific/Chuuk
Chile/EasterIsland|Pacific/Easter
US/Hawaii|Pacific/Honolulu
Kwajalein|Pacific/Kwajalein
US/Samoa|Pacific/Samoa|Pacific/Pago_Pago
Pacific/Ponape|Pacific/Pohnpei
Dateline Standard Time|(UTC-12:00) International Date Line West|Etc/GMT+12
UTC-11|(UTC-11:00) Coordinated Universal Time -11|Etc/GMT+11
Samoa Standard Time|(UTC+13:00) Samoa|Pacific/Apia
(UTC-11:00)Samoa|US/Samoa
Hawaiian Standard Time|(UTC-10:00) Hawaii|US/Hawaii
Alaskan Standard Time|(UTC-09:00) Alaska|US/Alaska
Pacific Standard Time|(UTC-08:00) Pacific Time (US and Canada)|America/Los_Angeles
Pacific Standard Time (Mexico)|(UTC-08:00)Baja California|Mexico/BajaNorte
Mountain Standard Time|(UTC-07:00) Mountain Time (US and Canada)|America/Denver
Mountain Standard Time (Mexico)|(UTC-07:00) Chihuahua, La Paz, Mazatlan|America/Mazatlan
US Mountain Standard Time|(UTC-07:00) Arizona|US/Arizona
Canada Central Standard Time|(UTC-06:00) Saskatchewan|Canada/Saskatchewan
Central America Standard Time|(UTC-06:00) Central America|America/Guatemala
Central Standard Time|(UTC-06:00) Central Time (US and Canada)|America/Chicago
Central Standard Time (Mexico)|(UTC-06:00) Guadalajara, Mexico City, Monterrey|Mexico/General
Eastern Standard Time|(UTC-05:00) Eastern Time (US and Canada)|US/Eastern
SA Pacific Standard Time|(UTC-05:00) Bogota, Lima, Quito|America/Bogota
US Eastern Standard Time|(UTC-05:00) Indiana (East)|America/Indiana/Indianapolis
Venezuela Standard Time|(UTC-04:30) Caracas|America/Caracas
Atlantic Standard Time|(UTC-04:00) Atlantic Time (Canada)|Atlantic/Bermuda
Central Brazilian Standard Time|(UTC-04:00) Cuiaba|America/Cuiaba
Pacific SA Standard Time|(UTC-04:00) Santiago|America/Santiago
SA Western Standard Time|(UTC-04:00) Georgetown, La Paz, Manaus, San Juan|America/Manaus
Paraguay Standard Time|(UTC-04:00) Asuncion|America/Asuncion
Newfoundland Standard Time|(UTC-03:30) Newfoundland|Canada/Newfoundland
E. South America Standard Time|(UTC-03:00) Brasilia|Brazil/East
Greenland Standard Time|(UTC-03:00) Greenland|America/Godthab
Montevideo Standard Time|(UTC-03:00) Montevideo|America/Montevideo
SA Eastern Standard Time|(UTC-03:00) Cayenne, Fortaleza|America/Fortaleza
Argentina Standard Time|(UTC-03:00) Buenos Aires|America/Buenos_Aires
Mid-Atlantic Standard Time|(UTC-02:00) Mid-Atlantic|Atlantic/South_Georgia
UTC-2|(UTC-02:00) Coordinated Universal Time -02|Etc/GMT+2
Azores Standard Time|(UTC-01:00) Azores|Atlantic/Azores
Cape Verde Standard Time|(UTC-01:00) Cape Verde Is.|Atlantic/Cape_Verde
GMT Standard Time|(UTC) Dublin, Edinburgh, Lisbon, London|Europe/Dublin
Greenwich Standard Time|(UTC) Monrovia, Reykjavik|Atlantic/Reykjavik
Morocco Standard Time|(UTC) Casablanca|Africa/Casablanca
(UTC) Coordinated Universal Time|UTC
Central Europe Standard Time|(UTC+01:00) Belgrade, Bratislava, Budapest, Ljubljana, Prague|Europe/Budapest
Central European Standard Time|(UTC+01:00) Sarajevo, Skopje, Warsaw, Zagreb|Europe/Sarajevo
Mitteleuropäische Zeit|(UTC+01:00) Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna|Europe/Vienna
Romance Standard Time|(UTC+01:00) Brussels, Copenhagen, Madrid, Paris|Europe/Paris
W. Central Africa Standard Time|(UTC+01:00) West Central Africa|Africa/Algiers
W. Europe Standard Time|(UTC+01:00) Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna|Europe/Vienna
Namibia Standard Time|(UTC+01:00) Windhoek|Africa/Windhoek
E. Europe Standard Time|(UTC+02:00) Minsk|Europe/Kiev
Egypt Standard Time|(UTC+02:00) Cairo|Africa/Cairo
FLE Standard Time|(UTC+02:00) Helsinki, Kyiv, Riga, Sofia, Tallinn, Vilnius|Europe/Sofia
GTB Standard Time|(UTC+02:00) Athens, Bucharest|Europe/Bucharest
GTB Standard Time|(UTC+02:00) Athens, Bucharest, Istanbul|Europe/Bucharest
Israel Standard Time|(UTC+02:00) Jerusalem|Asia/Jerusalem
Jordan Standard Time|(UTC+02:00) Amman|Asia/Amman
Middle East Standard Time|(UTC+02:00) Beirut|Asia/Beirut
South Africa Standard Time|(UTC+02:00) Harare, Pretoria|Africa/Harare
Syria Standard Time|(UTC+02:00) Damascus|Asia/Damascus
Turkey Standard Time|(UTC+02:00) Istanbul|Asia/Istanbul
Arab Standard Time|(UTC+03:00) Kuwait, Riyadh|Asia/Kuwait
Arabic Standard Time|(UTC+03:00) Baghdad|Asia/Baghdad
E. Africa Standard Time|(UTC+03:00) Nairobi|Africa/Nairobi
Kaliningrad Standard Time|(UTC+03:00) Kaliningrad|Europe/Kaliningrad
Iran Standard Time|(UTC+03:30) Tehran|Asia/Tehran
Russian Standard Time|(UTC+04:00) Moscow, St. Petersburg, Volgograd|Europe/Moscow
Arabian Standard Time|(UTC+04:00) Abu Dhabi, Muscat|Asia/Muscat
Azerbaijan Standard Time|(UTC+04:00) Baku|Asia/Baku
Caucasus Standard Time|(UTC+04:00) Yerevan|Asia/Yerevan
Georgian Standard Time|(UTC+04:00) Tbilisi|Asia/Tbilisi
Mauritius Standard Time|(UTC+04:00) Port Louis|Indian/Mauritius
Afghanistan Standard Time|(UTC+04:30) Kabul|Asia/Kabul
West Asia Standard Time|(UTC+05:00) Tashkent|Asia/Tashkent
Pakistan Standard Time|(UTC+05:00) Islamabad, Karachi|Asia/Karachi
India Standard Time|(UTC+05:30) Chennai, Kolkata, Mumbai, New Delhi|Asia/Kolkata
Sri Lanka Standard Time|(UTC+05:30) Sri Jayawardenepura|Asia/Kolkata
Nepal Standard Time|(UTC+05:45) Kathmandu|Asia/Kathmandu
Ekaterinburg Standard Time|(UTC+06:00) Ekaterinburg|Asia/Yekaterinburg
Central Asia Standard Time|Asia/Bishkek
(UTC+06:00) Astana|Asia/Almaty
Bangladesh Standard Time|(UTC+06:00) Dhaka|Asia/Dhaka
Myanmar Standard Time|(UTC+06:30) Yangon (Rangoon)|Asia/Rangoon
N. Central Asia Standard Time|(UTC+07:00) Novosibirsk|Asia/Novosibirsk
SE Asia Standard Time|(UTC+07:00) Bangkok, Hanoi, Jakarta|Asia/Jakarta
North Asia Standard Time|(UTC+08:00) Krasnoyarsk|Asia/Krasnoyarsk
China Standard Time|(UTC+08:00) Beijing, Chongqing, Hong Kong, Urumqi|Hongkong
Singapore Standard Time|(UTC+08:00) Kuala Lumpur, Singapore|Asia/Kuala_Lumpur
Taipei Standard Time|(UTC+08:00) Taipei|Asia/Taipei
W. Australia Standard Time|(UTC+08:00) Perth|Australia/Perth
Ulaanbaatar Standard Time|(UTC+08:00) Ulaanbaatar|Asia/Ulaanbaatar
North Asia East Standard Time|(UTC+09:00) Irkutsk|Asia/Irkutsk
Korea Standard Time|(UTC+09:00) Seoul|Asia/Seoul
Tokyo Standard Time|(UTC+09:00) Osaka, Sapporo, Tokyo|Asia/Tokyo
AUS Central Standard Time|(UTC+09:30) Darwin|Australia/Darwin
Cen. Australia Standard Time|(UTC+09:30) Adelaide|Australia/Adelaide
Yakutsk Standard Time|(UTC+10:00) Yakutsk|Asia/Yakutsk
AUS Eastern Standard Time|(UTC+10:00) Canberra, Melbourne, Sydney|Australia/Melbourne
E. Australia Standard Time|(UTC+10:00) Brisbane|Australia/Brisbane
Tasmania Standard Time|(UTC+10:00) Hobart|Australia/Hobart
West Pacific Standard Time|(UTC+10:00) Guam, Port Moresby|Pacific/Guam
Vladivostok Standard Time|(UTC+11:00) Vladivostok|Asia/Vladivostok
Central Pacific Standard Time|(UTC+11:00) Solomon Is., New Caledonia|Pacific/Efate
Magadan Standard Time|(UTC+12:00) Magadan|Asia/Magadan
Fiji Standard Time|(UTC+12:00) Fiji|Pacific/Fiji
New Zealand Standard Time|(UTC+12:00) Auckland, Wellington|Pacific/Auckland
UTC+12|(UTC+12:00) Coordinated Universal Time +12|Etc/GMT-12
Tonga Standard Time|(UTC+13:00) Nuku'alofa|Pacific/Tongatapu
Aleutian Standard Time|(UTC-10:00) Aleutian Islands|America/Adak
Marquesas Standard Time|(UTC-09:30) Marquesas Islands|Pacific/Marquesas
UTC-09|(UTC-09:00) Coordinated Universal Time-09|Etc/GMT+9
UTC-08|(UTC-08:00) Coordinated Universal Time-08|Etc/GMT+8
Yukon Standard Time|(UTC-07:00) Yukon|America/Whitehorse
Easter Island Standard Time|(UTC-06:00) Easter Island|Pacific/Easter
Eastern Standard Time (Mexico)|(UTC-05:00) Chetumal|America/Cancun
Haiti Standard Time|(UTC-05:00) Haiti|America/Port-au-Prince
Cuba Standard Time|(UTC-05:00) Havana|America/Havana
Turks And Caicos Standard Time|(UTC-05:00) Turks and Caicos|America/Grand_Turk
Tocantins Standard Time|(UTC-03:00) Araguaina|America/Araguaina
Magallanes Standard Time|(UTC-03:00) Punta Arenas|America/Punta_Arenas
Saint Pierre Standard Time|(UTC-03:00) Saint Pierre and Miquelon|America/Miquelon
Bahia Standard Time|(UTC-03:00) Salvador|America/Bahia
UTC-02|(UTC-02:00) Coordinated Universal Time-02|Etc/GMT+2
Sao Tome Standard Time|(UTC+00:00) Sao Tome|Africa/Sao_Tome
West Bank Standard Time|(UTC+02:00) Gaza, Hebron|Asia/Hebron
South Sudan Standard Time|(UTC+02:00) Juba|Africa/Juba
Sudan Standard Time|(UTC+02:00) Khartoum|Africa/Khartoum
Libya Standard Time|(UTC+02:00) Tripoli|Africa/Tripoli
Belarus Standard Time|(UTC+03:00) Minsk|Europe/Minsk
Volgograd Standard Time|(UTC+03:00) Volgograd|Europe/Volgograd
Astrakhan Standard Time|(UTC+04:00) Astrakhan, Ulyanovsk|Europe/Astrakhan
Russia Time Zone 3|(UTC+04:00) Izhevsk, Samara|Europe/Samara
Saratov Standard Time|(UTC+04:00) Saratov|Europe/Saratov
Qyzylorda Standard Time|(UTC+05:00) Qyzylorda|Asia/Qyzylorda
Omsk Standard Time|(UTC+06:00) Omsk|Asia/Omsk
Altai Standard Time|(UTC+07:00) Barnaul, Gorno-Altaysk|Asia/Barnaul
W. Mongolia Standard Time|(UTC+07:00) Hovd|Asia/Hovd
Tomsk Standard Time|(UTC+07:00) Tomsk|Asia/Tomsk
Aus Central W. Standard Time|(UTC+08:45) Eucla|Australia/Eucla
North Korea Standard Time|(UTC+09:00) Pyongyang|Asia/Pyongyang
Transbaikal Standard Time|(UTC+09:00) Chita|Asia/Chita
Lord Howe Standard Time|(UTC+10:30) Lord Howe Island|Australia/Lord_Howe
Bougainville Standard Time|(UTC+11:00) Bougainville Island|Pacific/Bougainville
Russia Time Zone 10|(UTC+11:00) Chokurdakh|Asia/Srednekolymsk
Norfolk Standard Time|(UTC+11:00) Norfolk Island|Pacific/Norfolk
Sakhalin Standard Time|(UTC+11:00) Sakhalin|Asia/Sakhalin
Russia Time Zone 11|(UTC+12:00) Anadyr, Petropavlovsk-Kamchatsky|Asia/Kamchatka
Kamchatka Standard Time|(UTC+12:00) Petropavlovsk-Kamchatsky - Old|Asia/Kamchatka
Chatham Islands Standard Time|(UTC+12:45) Chatham Islands|Pacific/Chatham
UTC+13|(UTC+13:00) Coordinated Universal Time+13|Etc/GMT-13
Line Islands Standard Time|(UTC+14:00) Kiritimati Island|Pacific/Kiritimati`;
