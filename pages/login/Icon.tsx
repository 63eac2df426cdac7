interface IconProps {
  name: string;
  className?: string;
  fill?: string;
  opacity?: number;
  marginTop?: number;
}

/** An icon from the SVG sprite that the build inlines into the page. */
export function Icon({ name, className = '', fill, opacity, marginTop }: IconProps) {
  return (
    <svg className={`icon-${name} ${className}`} style={{ fill, fillOpacity: opacity, marginTop }} aria-hidden="true">
      <use href={`#${name}`} />
    </svg>
  );
}
